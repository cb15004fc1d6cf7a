using Desktop;

return new CommandLine(new PlayCommand()).Run(args);

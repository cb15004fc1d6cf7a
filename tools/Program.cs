using Tools;

return ToolsCommandLine.Create().Run(args);

// Worlds run one after another: the game's services are static.
[assembly: CollectionBehavior(DisableTestParallelization = true)]

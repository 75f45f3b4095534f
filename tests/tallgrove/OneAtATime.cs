// the game's managers are the process's
[assembly: CollectionBehavior(DisableTestParallelization = true)]

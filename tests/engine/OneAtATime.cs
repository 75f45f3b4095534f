// the engine's state is the process's
[assembly: CollectionBehavior(DisableTestParallelization = true)]

Console.WriteLine("Tallgrove");

Console.WriteLine("ترنویک");

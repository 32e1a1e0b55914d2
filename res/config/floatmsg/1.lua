{ desc = "{1}" }  -- any text from the server

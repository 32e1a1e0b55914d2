{ desc = "{1}" }  -- whatever the server has to say

{ triggerFunc = function() end }

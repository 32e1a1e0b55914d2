-- Writes a file unless it has this text already, so that only the code that includes a changed header is compiled again.
return function(path, text)
    local file = io.open(path)
    local former = file and file:read "*a"
    if file then file:close() end
    if former == text then return end
    file = assert(io.open(path, "w"))
    file:write(text)
    file:close()
end

-- Writes a story. A page is {speaker's head, side, lines}; a line is {Chinese text, English text}.
return function(write, id, pages, action)
    local plot = {}
    for number, page in ipairs(pages) do
        plot[number] = {icon = page[1], side = page[2]}
        for line = 3, #page do plot[number][line - 2] = T(unpack(page[line])) end
    end
    write("plots/" .. id, {plot = plot, action = action})
end

-- Offices of a country, its treasury, declarations of war, and the price of a spy.
local appoint, assemble, mark, inspire, describe = 1, 2, 4, 8, 16  -- bits for the rights of an office

return function(_, write)
    write("war/warservant", {
        {id = 1, name = T("国王", "King"), icon = 1, authority = appoint + assemble + mark + inspire + describe, resourcetake = 5},
        {id = 2, name = T("首相", "Prime minister"), icon = 2, authority = assemble + mark + inspire + describe, resourcetake = 3},
        {id = 3, name = T("议员", "Councillor"), icon = 3, authority = assemble + mark + inspire, resourcetake = 2},
        {id = 4, name = T("议员", "Councillor"), icon = 4, authority = assemble + mark + inspire, resourcetake = 2},
    })
    for stage = 0, 2 do
        write("war/warservantassemblecost/" .. stage, {
            {count = 1, costtype = 1, costparam = 1, costvalue = 0}, {count = 2, costtype = 1, costparam = 1, costvalue = 20}, {count = 4, costtype = 1, costparam = 1, costvalue = 50}})
    end
    local kinds = {{2, "金币", "Coin", 10000}, {3, "粮食", "Food", 8000}, {4, "石料", "Stone", 6000}, {5, "铁锭", "Iron", 3000}}
    local resources, takes = {}, {}
    for i, kind in ipairs(kinds) do
        -- cityAmount: yield of a city for each of its levels
        resources[i] = {currencyType = kind[1], name = T(kind[2], kind[3]), icon = kind[1], cityAmount = kind[4]}
        takes[i] = {id = i, dropParam = kind[1], dropAmount = 6000 - 1000 * i}
    end
    write("war/countryresource", resources)
    write("war/resourcetake/1", takes)
    -- number and lowest level of the cities that an alliance must hold before it can declare war
    write("war/wardeclare", {{level = 0, amount = 0}, {level = 1, amount = 1}, {level = 1, amount = 2}, {level = 2, amount = 2}, {level = 3, amount = 2}, {level = 4, amount = 2}, {level = 5, amount = 3}})
    local spying = {}
    for i, row in ipairs {{1, 1000}, {20, 3000}, {40, 8000}, {60, 15000}} do spying[i] = {playerLv = row[1], cost = {{type = 1, param = 2, value = row[2]}}} end
    write("raid/investigatecost", spying)
end

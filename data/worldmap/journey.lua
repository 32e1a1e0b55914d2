-- The order in which places of a land are discovered, the rewards for its exploration, and the connections between lands.
local enemies, guards, writer = require("enemies"), require("guards"), require("writer")
local currency, bounty = guards.currency, guards.bounty
local gold, coin, food, iron, crystal = 1, 2, 3, 5, 6
local tile = 64
local journey = {}

-- Writes for each place of a land which gate must be open before players can get there, and at what distance the place is discovered.
local function writeDiscoveries(land)
    local function discoveryDistance(place) return place.opens and 460 or ({outpost = 420, simple = 500})[place.kind] or 360 end
    local function gate(d) return d.gate and land.id * 1000000 + 51000 + d.gate or 0 end
    local rows = {}
    for rank, d in ipairs(land.opened) do
        for _, isGate in ipairs({true, false}) do
            for _, place in ipairs(land.buildings) do
                local isHere = isGate and place.opens == d or not isGate and not place.opens and place.district == d
                if isHere and not place.hidden and place.kind ~= "playerfort" then rows[#rows + 1] = {buildId = land.id * 1000000 + place.number, behind = gate(place.district), sight = discoveryDistance(place)} end
            end
        end
    end
    writer.table("worldmap/reach/" .. land.id, rows)
end

local points, boxes, transfers = {}, {}, {}
-- Writes the rewards for exploring a land. A district is represented by the gate that opens it, the first one by its hermit. Positions are points of
-- the land's picture, which is 1000 wide.
local function writeExploration(land, row)
    local scale = 1000 / (land.columns * tile)
    local function at(place, more, up)
        more.buildId = land.id * 1000000 + place.number
        more.posx, more.posy = math.floor(place.x * scale), math.floor(place.y * scale) + (up or 0)
        return more
    end
    local entries, highest = {}, bounty(land.order[#land.order].level)
    for rank, d in ipairs(land.opened) do
        local b, lairs, entrance = bounty(d.level), {}, nil
        for _, place in ipairs(land.buildings) do
            if place.opens == d or rank == 1 and place.kind == "plot" then entrance = place end
            if place.kind == "monster" and place.district == d then lairs[#lairs + 1] = at(place, {headid = place.captain}) end
        end
        local drops = {currency(coin, 3 * b), currency(food, 2 * b), rank % 5 == 0 and currency(gold, 20) or nil}
        entries[rank] = {buildId = land.id * 1000000 + entrance.number, icon = 100 * land.id + rank, dropList = drops}
        points[#points + 1], boxes[#boxes + 1] = at(entrance, {}), at(entrance, {monster = lairs}, 24)
    end
    writer.table("worldmap/explore/" .. land.id, entries)
    writer.table("worldmap/explorereward/" .. land.id, {dropList = {{type = 2, param = enemies.lands[land.id][2], amount = 1}, currency(gold, 200), currency(coin, 40 * highest), currency(iron, 10 * highest),
        currency(crystal, highest), {type = 4, param = land.id < 9 and 195 or land.id < 18 and 196 or 197, amount = 5}}})
    transfers[land.id] = {mapId = land.id, buildId = land.id * 1000000 + 30001, name = T(row.name[1], row.name[2])}
end

function journey.land(land, row)
    writeDiscoveries(land)
    writeExploration(land, row)
end
function journey.finish()
    writer.table("worldmap/explorepoint", points)
    writer.table("worldmap/explorebox", boxes)
    writer.table("worldmap/transfer", transfers)
    writer.table("worldmap/treasuredesc", {[1] = T("请选择一件宝物", "Choose one treasure")})
    writer.table("worldmap/occupyresnum", {2, 2, 3, 3, 4, 4, 5, 5, 6, 6, 7, 7, 8, 8, 9, 9, 10})
    -- no value may be above BuildingCurrencyGatherCd
    writer.table("worldmap/respointcd", {[1] = {cdtime = 300}, [4] = {cdtime = 450}, [8] = {cdtime = 600}})
end
return journey

-- Portraits of heroes and soldier types: a bust, dressed by race and by what the unit does. 96 × 96.
local writer = require "writer"
local looks = require "looks"
local path, circle = looks.path, looks.circle

local function portrait(race, wear, tone, flies)
    local ground, _, cloth = unpack(looks.races[race])
    return string.format('<path d="M0 0 L96 0 L96 96 L0 96 Z" fill="%s"/>', ground) .. (flies and path(looks.wings, "#e9edf0", 2) or "")
        .. path("M10 96 C12 74 30 68 48 68 C66 68 84 74 86 96 Z", tone or cloth) .. looks.head(race, wear, tone)
end

local kinds = {"sword", "wings", "magic", "crown"}  -- what a hero is for

return function()
    for _, list in ipairs {looks.heroes, looks.soldiers} do
        for id, row in pairs(list) do writer.picture("icon/head/" .. id, portrait(unpack(row, 1, 4))) end
    end
    for kind, wear in ipairs(kinds) do
        writer.picture("icon/herotype/" .. kind, circle(48, 48, 44, "#3b4a5a") .. '<g transform="translate(0 26)">' .. looks.gear[wear]("#e0b84a") .. "</g>")
    end
    -- A soul's mark in the corner of a hero's head, in the quality's colour; grounds behind soldiers by grade.
    for quality, colour in ipairs {"#ffffff", "#58fb72", "#5ab1fc", "#e468f6", "#f59846", "#ffff00"} do
        writer.picture("icon/herosoul/q" .. quality, path("M72 62 L88 74 L72 92 L56 74 Z", colour))
    end
    for grade, colour in ipairs {"#2f6b3f", "#6b2f6b", "#9a5312"} do
        writer.picture("spritesheets/common/soldier/bg_s" .. grade + 2, path("M4 4 L92 4 L92 92 L4 92 Z", colour, 4))
    end
end

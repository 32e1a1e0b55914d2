-- Effects of talents, in hundredths of a percent for each level. For many talents the level is the number of matching stacks.
attr(300012, "speed", "absolute", "defencer.finalAttributes.speed*0.005*level", {own = 1, life = -1, stack = 1})
changeDamage(300112, "add", 1, 30, "100*level", {life = -1})
attr(300212, "hp", "percent", "100*level", {own = 1, life = -1})
param(300412, "BASE_SKILL_CRITICALPROB", "100*level", {life = -1})
param(300413, "SKILL_CRITICALPROB", "100*level", {life = -1})
param(300416, "SKILL_CRITICALPROB", "100*level", {life = -1})
changeDamage(300512, "add", 1, 31, "100*level", {life = -1})
for number, school in ipairs {1, 2, 4, 8} do param(300512 + number * 100, "SKILL_PROB_SCHOOL" .. school, "100*level", {life = -1}) end

-- Bonuses for each stack of the listed races on the player's own side, up to the talent's level.
local rare = 5
local hp, dmg, magic = {"hp"}, {"dmgMin", "dmgMax"}, {"magic"}
local function bonus(id, names, more)
    local list = {}
    for place, name in ipairs(names) do
        list[place] = {
            attrtype = name, operate = "percent", value = more.value and formula(more.value, "level attacker defencer"),
            racelist = more.race and {more.race, rare},
            extravalue = more.per and formula(more.per * 100 .. "*math.min(amount,level)", "selfhero enermyhero amount level")}
    end
    return effect(id, 1, {own = more.own or 1, life = -1}, {addattrtype = 1, addattrlist = list})
end

for quality, per in pairs {[32] = 4, [33] = 6, [34] = 8} do
    for race = 1, 4 do
        local id = quality * 10000 + race * 1000 + 12
        if race == 1 then
            bonus(id, hp, {race = race, per = per})
        elseif race == 4 then
            bonus(id, dmg, {race = race, per = per / 2})
        else
            bonus(id, hp, {race = race, per = per / 2})
            bonus(id + 1, dmg, {race = race, per = per / 4})
        end
        -- In the lowest quality, this effect on magic changes nothing: only soldiers can have it, and they have no magic.
        bonus(id + 10, magic, {race = race, per = per, own = quality == 32 and 1 or 3})
    end
end
-- The bonuses of the "Commander" talents depend on the number of stacks of orcs, those of the "Master" talents on stacks of humans.
bonus(345012, hp, {race = 4, per = 4})
bonus(345013, dmg, {race = 4, per = 2})
bonus(345022, dmg, {race = 4, per = 4})
bonus(345032, hp, {race = 4, per = 4})
bonus(345033, dmg, {race = 4, per = 2})
bonus(356412, dmg, {race = 1, per = 6})
bonus(356422, magic, {race = 1, per = 12, own = 3})

-- Formula of an additional bonus, which applies while the player's hero is stronger than the enemy's in that attribute.
local function valueIfStronger(attribute, further)
    return ("local field,side=attacker.field,attacker.isDefend local hero,enemy=field:GetTeamHero(side),field:GetTeamHero(not side) "
        .. "if hero and (not enemy or hero.attributes.%s>enemy.attributes.%s) then return %d end return 0"):format(attribute, attribute, further * 100)
end
bonus(356012, dmg, {value = valueIfStronger("attack", 10)})
bonus(356022, hp, {value = valueIfStronger("defence", 20)})
bonus(356032, magic, {value = valueIfStronger("magic", 20)})
bonus(356033, magic, {value = valueIfStronger("magic", 20), own = 3})  -- repeats 356032 for the hero, because 356032 can't be applied to heroes
for race = 1, 4 do
    bonus(356102 + race * 10, dmg, {race = race, per = 6, value = valueIfStronger("attack", 6)})
    bonus(356202 + race * 10, hp, {race = race, per = 12, value = valueIfStronger("defence", 12)})
    bonus(356302 + race * 10, magic, {race = race, per = 12, value = valueIfStronger("magic", 12), own = 3})
end

bonus(356042, hp, {value = grow(1000, 400)})
bonus(356043, dmg, {value = grow(500, 200)})
bonus(356046, hp, {value = grow(500, 200)})
bonus(356047, dmg, {value = grow(250, 100)})

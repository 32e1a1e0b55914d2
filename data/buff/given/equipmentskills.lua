-- Effects of skills from a hero's equipment (ids that begin with 900 to 906), and of three sets of soldier skills (911 to 913).
local keep = {life = -1, stack = 2}

trigger(900011, COMBAT_START)
trigger(900013, DEAD)
trigger(900015, IMMEDIATE)
trigger(901011, DEAD)
triggers(IMMEDIATE, {901013, 902043, 902053, 902063, 903011, 903021, 903031, 903063, 903073, 903083, 903093})
triggers(COMBAT_START, {902011, 902021, 902031, 902041, 902051, 902061, 903041, 903061, 903071, 903081, 903091, 903101})
trigger(903051, COMBAT_START, nil, {prob = grow(1000, 1000)})

attr(900016, "attack", "absolute", grow(1, 1), keep)
attr(901014, "defence", "absolute", grow(1, 1), keep)
param(902012, "SKILL_CRITICALPROB", grow(60, 60), keep)
param(902022, "BASE_SKILL_CRITICALPROB", grow(60, 60), keep)
param(902032, "SKILL_CRITICALPROB", grow(60, 60), keep)
param(902044, "SKILL_CRITICALPROB", grow(-60, -60), keep)
param(902054, "BASE_SKILL_CRITICALPROB", grow(-60, -60), keep)
param(902064, "SKILL_CRITICALPROB", grow(-60, -60), keep)
param(903012, "SKILL_PROB", grow(100, 100), keep)
pursuit(903022, 100, grow(60, 60), 0, keep)
streak(903032, grow(60, 60), keep)
param(903042, "SKILL_PROB", grow(1000, 1000), {life = 1000, stack = 2})
pursuit(903052, 100, grow(1000, 1000), 0, {life = 1000, stack = 2})
param(903064, "SKILL_PROB", grow(-100, -100), {life = -1, stack = 2, tmplid = 903042})
pursuit(903074, -100, grow(-60, -60), 0, keep)
streak(903084, grow(-60, -60), keep)
param(903094, "SKILL_COLDTIME", grow(500, 500), keep)
param(903102, "SKILL_COLDTIME", grow(-500, -500), keep)

for skill = 904010, 904050, 10 do
    trigger(skill + 1, COMBAT_START)
    changeDamage(skill + 2, "add", 1, 30, grow(100, 100), {life = -1, stack = 2, loop = 214})
    trigger(skill + 2001, COMBAT_START)
    attr(skill + 2002, "hp", "percent", grow(100, 100), keep)
end
for number, dmgtype in ipairs {3, 5, 9, 17} do
    local skill = 905000 + number * 10
    trigger(skill + 1, COMBAT_START, {skill + 2, skill + 3})
    changeDamage(skill + 2, "add", 1, dmgtype, grow(100, 100), {life = -1, stack = 2, loop = 214})
    changeDamage(skill + 3, "healadd", 1, dmgtype, grow(100, 100), {life = -1, stack = 2, loop = 214})
end

for set, value in ipairs {{400, 240, 100, 160}, {500, 300, 150, 200}, {750, 450, 200, 300}} do
    local s = 910000 + set * 1000
    local a, b, c, d = unpack(value)
    local add = {life = -1, stack = 1}
    local marked = {life = -1, stack = 1, loop = 214}
    local soldiers = {own = 1, life = -1}
    local function perLevel(x) return grow(x, x) end

    triggers(COMBAT_START, {s + 11, s + 31, s + 51, s + 61, s + 81, s + 91, s + 101, s + 111, s + 121, s + 141, s + 151})
    trigger(s + 21, COMBAT_START, {s + 22, s + 23})
    trigger(s + 41, COMBAT_START, {s + 42, s + 43})
    trigger(s + 71, AFTER_DAMAGE_DEF)
    trigger(s + 131, AFTER_ACCURACY)
    triggers(IMMEDIATE, {s + 93, s + 103})

    changeDamage(s + 12, "add", 1, 30, perLevel(a), marked)
    changeDamage(s + 22, "multiply", 2, 30, perLevel(-b), marked)
    changeDamage(s + 23, "multiply", 2, 31, perLevel(-b), marked)
    attr(s + 32, "hp", "percent", perLevel(a), add)
    param(s + 42, "BASE_SKILL_CRITICALPROB", perLevel(c), {life = -1})
    param(s + 43, "SKILL_CRITICALPROB", perLevel(c), {life = -1})
    critical(s + 52, 0, perLevel(a), {own = 1, life = -1, stack = 1})
    attr(s + 62, "dodge", "absolute", perLevel(b), soldiers)
    effect(s + 72, 27, {life = 0, trig = 101}, {
        reflectType = 2, range = 1, number = 1, animaid = 102, animaanchor = 1,
        percent = "function (level, owner, source) return " .. perLevel(d) .. " end"})
    attr(s + 82, "drain", "absolute", perLevel(b), {own = 1, life = -1, trig = {109, 3}})
    changeDamage(s + 94, "add", 1, 31, perLevel(d), marked)
    param(s + 104, "SKILL_CRITICALPROB", perLevel(c), {life = -1})
    pursuit(s + 112, 500, perLevel(c), 10000, soldiers)
    changeDamage(s + 122, "add", 1, 96, grow(100 * set, 100), marked)
    attr(s + 132, "attack", "absolute", "(" .. grow(set / 100, 0.01) .. ")*attacker.attributes.attack", {own = 1, stack = 1})
    counter(s + 142, 0, grow(100 * set, 100), 10000, {own = 1, life = -1, trig = {109, 3}})
    -- This effect changes nothing: its kind doesn't read the key that holds the chance.
    effect(s + 152, 4, soldiers, {prob = 0, times = 0, probFunc = formula(grow(100 * set, 100), "level")})
end

-- Effects of hero skills that aren't in ../given/.
for grade = 1, 3 do
    local g = 520000 + grade * 10000
    local function by(share) return grow(share * grade, share * grade / 10) end
    local round, soldiers, hit = {life = -1}, {own = 1, life = -1}, {own = 1, stack = 1}
    changeDamage(g + 1012, "add", 1, 6, by(200), round)
    changeDamage(g + 1022, "add", 1, 24, by(200), round)
    changeDamage(g + 1032, "add", 1, 30, by(300), {})
    attr(g + 1042, "attack", "absolute", "defencer.finalAttributes.attack*(" .. by(0.02) .. ")", hit)
    changeDamage(g + 2012, "multiply", 2, 30, by(-200), round)
    changeDamage(g + 2022, "multiply", 2, 31, by(-200), round)
    changeDamage(g + 2032, "multiply", 2, 30, by(-300), {})
    attr(g + 2042, "defence", "absolute", "defencer.finalAttributes.defence*(" .. by(0.02) .. ")", hit)
    streak(g + 3012, by(200), soldiers)
    pursuit(g + 3022, 0, by(200), 0, soldiers)
    param(g + 3032, "SKILL_COLDTIME", by(-200), round)
    param(g + 3044, "SKILL_CRITICALPROB", 5000, {life = 2000})
    param(g + 4012, "BASE_SKILL_CRITICALPROB", by(200), round)
    param(g + 4022, "SKILL_CRITICALPROB", by(200), round)
    critical(g + 4032, 0, by(500), soldiers)
    param(g + 5012, "SKILL_PROB", by(200), round)
    param(g + 5022, "SKILL_CRITICALPROB", by(200), round)
    changeDamage(g + 5032, "add", 1, 31, by(300), round)
    param(g + 5037, "SKILL_PROB", by(200), round)
end
changeDamage(542033, "multiply", 2, 31, grow(-600, -60), {})
attr(540012, "dodge", "absolute", grow(300, 30), {own = 1, life = -1})
attr(540022, "accuracy", "absolute", grow(300, 30), {own = 1, life = -1})
counter(540032, 0, grow(500, 50), 0, {own = 1, life = -1})
counter(540042, 0, 0, grow(2000, 200), {own = 1, life = -1})

param(627012, "BASE_SKILL_CRITICALPROB", grow(300, 30), {life = -1})
for set = 3, 5 do
    local q = 600000 + set * 10000
    attr(q + 3013, "attack", "absolute", "defencer.finalAttributes.attack*" .. 0.03 * set, {own = 1, life = 2000})
    daze(q + 4013, 1000 * (set - 2))
end

for set, tier in pairs {[710000] = 1, [730000] = 1.2, [750000] = 1.4} do
    attr(set + 274, "dodge", "absolute", -500 * tier, {own = 1, life = -1})
    if set > 710000 then
        changeDamage(set + 654, "add", 2, 31, 500 * tier, {life = -1, stack = 2})
        changeDamage(set + 664, "add", 2, 30, 500 * tier, {life = -1, stack = 2})
    end
end

-- Tired teams deal less damage, depending on how tired they are. The damage that they take is unchanged.
local tired = "({-3000,-6000,-7000,-8000,-9000,-9900})[math.max(1,math.min(level,6))]"
changeDamage(100012, "multiply", 1, 31, tired, {life = -1, loop = 214})
changeDamage(100015, "multiply", 1, 30, tired, {life = -1, loop = 214})
changeDamage(100016, "multiply", 2, 30, 0, {life = -1, loop = 214})
changeDamage(100017, "multiply", 2, 31, 0, {life = -1, loop = 214})

streak(940432, "500", {own = 1, life = -1})
streak(940465, "-800", {own = 1, life = -1})

-- Siege engines: how many soldiers of the hit stack die, depending on the size of the garrison and the number of attacking stacks.
effect(800010, 45, {own = 1}, {value = formula("random(0.05+0.01*level,0.095+0.02*level)*soldiers/survive+3", "level soldiers survive random")})

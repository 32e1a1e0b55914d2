-- Hero skills in three grades: ids beginning with 53, 54 and 55.
local function stronger(attribute)
    return {condition = 5, params = {compareFunc = code(
        ("function(hero, enemy) return hero.attributes.%s>enemy.attributes.%s end"):format(attribute, attribute))}}
end

for grade = 1, 3 do
    local g = (52 + grade) * 10000
    triggers(IMMEDIATE, {g + 1011, g + 1021, g + 3011, g + 3021, g + 3031, g + 4011, g + 4021, g + 4031, g + 5011, g + 5021, g + 5036})
    triggers(COMBAT_START, {g + 2011, g + 2021, g + 3041, g + 4041})
    trigger(g + 1031, AFTER_ACCURACY, nil, stronger "attack")
    trigger(g + 1041, AFTER_ACCURACY)
    trigger(g + 2031, AFTER_ACCURACY_DEF, {g + 2032, 542033}, stronger "defence")
    trigger(g + 2041, AFTER_ACCURACY_DEF)
    trigger(g + 3043, BEFORE_SKILL_USE, nil, {prob = grow(200 * grade, 20 * grade), last = 30000})
    trigger(g + 4043, AFTER_ACCURACY, nil, {prob = grow(500 * grade, 50 * grade), last = 30000})
    trigger(g + 5031, grade == 1 and AFTER_ACCURACY or COMBAT_START, nil, stronger "magic")
    trigger(g + 5034, COMBAT_START, nil, stronger "magic")
    changeDamage(g + 4044, "multiply", 1, 30, -5000, {})
end
triggers(IMMEDIATE, {540011, 540021, 540031, 540041})

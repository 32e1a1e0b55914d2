-- Effects of soldier skills that aren't in ../given/, and the units on which the skills' triggers are armed. Effects with the ids skill * 10 + 1 to 9
-- that no trigger applies belong to the skill itself.
local function lasting(ms) return {own = 1, life = ms} end
local round = lasting(-1)
local function share(unit, name, part) return ("%s.finalAttributes.%s*%g"):format(unit, name, part) end
local function raise(id, name, part, ms) attr(id, name, "absolute", share("defencer", name, part), lasting(ms)) end

-- Wounds: the target bleeds in proportion to the damage that it has just taken.
for _, id in ipairs {200312, 220111, 220151, 220311, 220411, 220451, 220461, 220711, 220751, 240112, 240152, 240811, 240851, 250411, 250451} do
    local group = (id == 220111 or id == 220151 or id == 220311) and 204 or nil
    arming(id, {type = 0, sourceType = 1, saveParams = {damage = "function (owner, source) return owner.damageTaken or 0 end"}}, {group = group})
end
-- The target takes more damage, or deals less, for 20 seconds.
changeDamage(220312, "add", 2, 30, 1000, {own = 1, life = 20000, group = 202})
changeDamage(220351, "add", 2, 30, 2000, {own = 1, life = 20000, group = 202})
changeDamage(220352, "add", 2, 31, 2000, {own = 1, life = 20000, group = 202})
changeDamage(220754, "add", 1, 30, "if level<=1 then return -1000 end return -2000", {own = 1, life = 20000, group = 203})

arm("self", {
    201, 211, 200111, 200211, 210161, 210361, 210461, 210561, 210612, 210652, 210662, 210665, 210761, 210861,
    220161, 220261, 220461, 220561, 220564, 220663, 220761, 220862, 230112, 230152, 230161, 230312, 230352, 230361, 230451,
    230461, 230561, 230612, 230652, 230712, 230761, 240161, 240252, 240261, 240461, 240653, 240761, 240861,
    250162, 250261, 250361, 250364, 250461, 250551, 250555, 250561, 250661})
armBy(210314, "self", 210311)
armBy(210354, "self", 210351)
armBy(210756, "self", 210751)
armBy(220363, "foes", 220361)
for id, shelter in pairs {[230267] = 230261, [230860] = 230861} do  -- for 6 seconds only; for the whole fight, these skills would be twice as strong
    effect(id, 2, {life = 6000}, {type = 0, control = 1, triggerid = shelter})
end
armBy(230664, "self", 230661)
armBy(230662, "self", 230662)
armBy(240363, "self", 240361)
armBy(240565, "self", 240561)
armBy(240665, "self", 240661)
armBy(250665, "self", 250663)

-- Triggers that are armed by effects of the triggers above.
arm("opponent", {200213, 230314, 230354, 230614, 230654, 230714, 250569})
arm("beside", {240655, 240663})  -- not "opponent", because a pursuing unit doesn't have one yet
arm("troops", {210363, 240254, 240563, 250164, 250263, 250463})
arm("hero", {210753, 220266})
arm("foehero", {220263})
arm("self", {230265, 230865, 250557, 250563, 250565, 250567})
arm("marked", {220852, 250455})
armBy(240862, "troops", 240563)

-- Pursuits and counter attacks that other skills in this file use.
pursuit(240360, 0, 2000, 0, round)
pursuit(240658, 0, 1500, 0, round)
pursuit(240660, 0, 2000, 0, round)
counter(220860, 0, 2000, 0, round)
counter(230660, 0, 2000, 0, round)

changeDamage(212, "add", 1, 30, "100*level", round)
changeDamage(200112, "add", 1, 30, 5000, {})
raise(210313, "defence", 0.1, 3000)
raise(210353, "defence", 0.2, 3000)
raise(210364, "attack", 0.05, 4000)
changeDamage(210462, "add", 1, 30, 1500, {})
param(210666, "BASE_SKILL_CRITICALPROB", 3000, {life = -1})
param(220562, "SKILL_PROB", 2000, {life = 4000})
changeDamage(220565, "add", 1, 30, 1000, {})
daze(220853, 2000)
streak(230113, "1500", round)
streak(230153, "2500", round)
counter(230162, 0, 2500, 0, round)
raise(230266, "attack", 0.1, 2000)
raise(230866, "attack", 0.1, 2000)
raise(230315, "defence", -0.1, 4000)
raise(230355, "defence", -0.2, 4000)
param(230363, "BASE_SKILL_CRITICALPROB", 2000, round)
raise(230462, "attack", 0.15, 4000)
daze(230615, 1000)
daze(230655, 1500)
attr(230715, "accuracy", "absolute", -2000, lasting(4000))
attr(230665, "drain", "absolute", 1500, round)
param(230762, "BASE_SKILL_CRITICALPROB", 2000, {life = -1})
raise(240255, "attack", 0.08, 10000)
raise(240463, "attack", 0.2, -1)
raise(240656, "defence", -0.15, 4000)
raise(240664, "defence", -0.2, 4000)
critical(240762, 1000, 2000, round)
changeDamage(250165, "multiply", 2, 31, -800, {own = 1, life = -1})
param(250264, "BASE_SKILL_CRITICALPROB", 800, {own = 1, life = -1})
changeDamage(250362, "add", 1, 30, 2500, lasting(10000))
daze(250456, 2000)
changeDamage(250464, "add", 1, 30, 800, {own = 1, life = -1})
attr(250552, "drain", "absolute", 1500, round)
attr(250553, "attack", "absolute", "3*level", {own = 1, life = -1, stack = 1})
param(250558, "SKILL_CRITICALPROB", 5000, {life = 4000})
attr(250563, "drain", "absolute", 1000, lasting(2000))
raise(250664, "defence", 0.2, -1)

-- The archers' increased critical chance needs no trigger.
param(210260, "BASE_SKILL_CRITICALPROB", "1000+500*level", {own = 1, life = -1})

-- The unit that calls the militia deals less damage for 15 seconds, so that the militia strikes first.
changeDamage(210863, "add", 1, 30, -5000, lasting(15000))

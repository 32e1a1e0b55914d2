return {
    Hero_DeleteSkill = { "Describe this", "skillId" },
    Hero_SelectSkill = { "Describe this", "heroselectskillId skill" },
    Hero_SoulCombine = { "Describe this", "tmplId" },
}

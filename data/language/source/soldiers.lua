-- Attributes that the stars of soldier types improve.
return { hp = "生命", attack = "攻击", defence = "防御", damage = "伤害", speed = "速度" }

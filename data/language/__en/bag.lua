return {
    -- The bag and the choice of equipment
    ["宝箱"] = "Boxes", ["道具"] = "Items", ["技能书"] = "Books", ["装备"] = "Equipment", ["选择装备"] = "Choose equipment", ["选择"] = "Choose",
    ["套装属性"] = "Set", ["不属于任何套装"] = "Belongs to no set", ["没有附加属性"] = "No extra attributes", ["{1}装备中"] = "Worn by {1}",
}

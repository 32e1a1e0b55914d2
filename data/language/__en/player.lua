return {
    ["资料"] = "Profile", ["设置"] = "Settings", ["改名"] = "Rename", ["领主{1}级"] = "Lord Lv.{1}",
    ["部队总战力：{1}"] = "Power of all teams: {1}", ["爵位：{1}"] = "Title: {1}", ["我的爵位"] = "Title",
    ["领主属性"] = "Lord's attributes", ["攻击：{1}"] = "Attack: {1}", ["防御：{1}"] = "Defence: {1}", ["魔法：{1}"] = "Magic: {1}",

    ["音乐"] = "Music", ["音效"] = "Sounds", ["开"] = "On", ["关"] = "Off", ["领主ID"] = "Lord's ID", ["复制"] = "Copy", ["复制成功"] = "Copied",
    ["语言：{1}"] = "Language: {1}", ["语言"] = "Language", ["绑定账号"] = "Link account",
    ["游客登录"] = "Logged in as a guest",
    ["你确定要切换账号吗？"] = "Change to another account?", ["锐化文字"] = "Sharp text", ["普通文字"] = "Normal text",
}

{
    ["config/language/zh_cn.json"] = "config/language/zh_cn__kr.json",
}

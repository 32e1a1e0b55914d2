#include "app/models/editor/effecttemplate.h"

#include "script/script.h"

using script::Table;
using script::Value;

namespace {

// All kinds begin with the possible owners of the effect, its duration, its animations, and the result of a
// second application.
TemplateDefine Fields(TemplateDefine own) {
    TemplateDefine fields = Parameters(
        "ownertype lifebase lifegrowth triganima triganchor exitanima exitanchor loopanima loopanchor");
    fields.push_back(
        {.name = "stack", .issel = true, .list = {1, 2, 3}, .showList = {"1:叠加", "2:取大", "3:替换"}});
    fields.insert(fields.end(), own.begin(), own.end());
    return fields;
}
using Texts = std::map<std::string, std::string>;
Texts Told(Texts own = {}) {
    own.insert({{"ownertype", "可拥有它的单位：1士兵，2英雄，4地块"},
                {"lifebase", "持续时间，毫秒；负数为永久"},
                {"lifegrowth", "每级增加的持续时间，毫秒"},
                {"triganima", "生效时的动画"},
                {"triganchor", "生效动画的挂点"},
                {"exitanima", "结束时的动画"},
                {"exitanchor", "结束动画的挂点"},
                {"loopanima", "持续期间循环的动画"},
                {"loopanchor", "循环动画的挂点"},
                {"stack", "再次施加时：1叠加，2取大，3替换"}});
    return own;
}
KindRow Kind(const char* name, const std::string& parameters = "") {
    return {name, Fields(Parameters(parameters)), "{}", Told()};
}

TemplateField TextChoice(const char* name, std::vector<Value> list) {
    return {.name = name, .type = "string", .issel = true, .list = std::move(list)};
}

TemplateDefine AttributeChange() {
    TemplateDefine fields{TextChoice("attrtype", {"attack", "defence", "speed", "magic", "accuracy", "dodge",
                                                  "drain", "counterrisist", "regen"}),
                          TextChoice("operate", {"absolute", "percent"})};
    for (const TemplateField& field : Parameters("value:s spparams:s")) fields.push_back(field);
    return fields;
}

constexpr const char* correction = "optype:s opcustomtype:s role dmgtype value:f";

}  // namespace

const KindCatalogue EffectTemplates{
    {0,
     {"普通伤害", Fields(Parameters("type extrafactor:s")),
      "{extrafactor=\"function(level) return math.max(level - 1, 0) * 10 end\",ownertype=1,type=1}",
      Told({{"type", "攻击类型：1近战普攻，2远程普攻，4近战技能，8远程技能"},
            {"extrafactor", "按等级计算伤害系数的公式，万分比"}})}},
    {1,
     {"修改属性", Fields(AttributeChange()), "{}",
      Told({{"attrtype", "修改的属性"},
            {"operate", "absolute为直接增加，其他为属性的万分比"},
            {"value", "按等级计算数值的公式"},
            {"spparams", "公式用到的特殊参数，以逗号分隔"}})}},
    {2, Kind("触发器",
             "triggerid type team unittype subtype race grade range targetnum control sourceType unitlv:f "
             "saveParams:t")},
    {3, Kind("眩晕")},
    {4, Kind("连击", "prob:f probFunc:f times streakKey")},
    {5, Kind("暴击", "prob:f probFunc:f times:f")},
    {6, Kind("反击", "prob:f probFunc:f times:f")},
    {7, Kind("弹射", "distance number triggerid")},
    {8, Kind("伤害修正", correction)},
    {9, Kind("按距离修正伤害", correction)},
    {10, Kind("按状态修正伤害", std::string(correction) + " owner grouplist:a")},
    {11, Kind("驱散", "grouplist:a buffnum")},
    {12, Kind("持续伤害", "type value:f")},
    {13, Kind("持续治疗", "type value:f")},
    {14, Kind("杀死士兵", "value:f")},
    {15, Kind("免疫状态", "grouplist:a prob")},
    {16, Kind("魔法伤害",
              "type attrtype:s value:f extrafactor:f racelist:a typelist:a valuestackmax extraracefactor")},
    {17, Kind("魔法治疗", "type attrtype:s value:f")},
    {18, Kind("停止行动")},
    {19, Kind("祝福")},
    {20, Kind("禁用技能")},
    {21, Kind("按带状态的士兵修正伤害", std::string(correction) + " team grouplist:a")},
    {22, Kind("特殊参数", "name:s value:f")},
    {23, Kind("召唤亡灵", "percent")},
    {24, Kind("按目标模板修正伤害", std::string(correction) + " filter:t")},
    {25, Kind("增加连击", "value:f probFunc:f")},
    {26, Kind("标记", "soldierType:a markRange")},
    {27, Kind("反弹伤害", "number percent:f range reflectType animaid animaanchor")},
    {28, Kind("伤害转治疗", "percent animaid animaanchor")},
    {29, Kind("混乱")},
    {30, Kind("召唤", "templatelist:a initPos countFunc:f starFunc:f levelFunc:f sumTimes addattrlist:t")},
    {31, Kind("引用特殊参数", "refKey:s")},
    {32, Kind("冲撞", "power powermax")},
    {33, Kind("修改状态时间", "team grouplist:a time:f")},
    {34, Kind("修改状态组时间", "grouplist:a time:f operate:s")},
    {35, Kind("传送", "moveTarget effect")},
    {36, Kind("复活", "type value:f")},
    {37, Kind("修改技能冷却", "type skilltmplid coldtime")},
    {38, Kind("腐朽")},
    {39, Kind("枷锁")},
    {40, Kind("拒绝行动")},
    {41, Kind("瘟疫扩散")},
    {42, Kind("追击", "prob:f probFunc:f times:f skillid")},
    {43, Kind("防御盾", "projectile damagebuffid")},
    {44, Kind("按初始数量伤害", "value:f")},
    {45, Kind("士兵数量", "value:f")},
    {46, Kind("士兵复活", "value:f")},
    {48, Kind("拉到攻击者身边")},
    {49, Kind("使用技能", "skillId")},
};

Table EffectDefault() {
    return Table::New(
        {{"group", 1001}, {"type", 0}, {"params", script::ReadLiteral(EffectTemplates.at(0).defaults)}});
}

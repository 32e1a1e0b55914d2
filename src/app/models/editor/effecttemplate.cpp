#include "app/models/editor/effecttemplate.h"

#include "script/script.h"

using script::Table;
using script::Value;

namespace {

// All kinds begin with the possible owners of the effect, its duration, its animations, and the result of a
// second application.
TemplateDefine WithCommonFields(TemplateDefine own) {
    TemplateDefine fields = ParameterFields(
        "ownertype lifebase lifegrowth triganima triganchor exitanima exitanchor loopanima loopanchor");
    fields.push_back(
        {.name = "stack", .issel = true, .list = {1, 2, 3}, .showList = {"1:叠加", "2:取大", "3:替换"}});
    fields.insert(fields.end(), own.begin(), own.end());
    return fields;
}
using Texts = std::map<std::string, std::string>;
Texts WithCommonTexts(Texts own = {}) {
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
KindRow MakeKind(const char* name, const std::string& parameters = "") {
    return {name, WithCommonFields(ParameterFields(parameters)), "{}", WithCommonTexts()};
}

TemplateField TextChoice(const char* name, std::vector<Value> list) {
    return {.name = name, .type = "string", .issel = true, .list = std::move(list)};
}

TemplateDefine AttributeChange() {
    TemplateDefine fields{TextChoice("attrtype", {"attack", "defence", "speed", "magic", "accuracy", "dodge",
                                                  "drain", "counterrisist", "regen"}),
                          TextChoice("operate", {"absolute", "percent"})};
    for (const TemplateField& field : ParameterFields("value:s spparams:s")) fields.push_back(field);
    return fields;
}

constexpr const char* correction = "optype:s opcustomtype:s role dmgtype value:f";

}  // namespace

const KindCatalogue EffectTemplates{
    {0,
     {"普通伤害", WithCommonFields(ParameterFields("type extrafactor:s")),
      "{extrafactor=\"function(level) return math.max(level - 1, 0) * 10 end\",ownertype=1,type=1}",
      WithCommonTexts({{"type", "攻击类型：1近战普攻，2远程普攻，4近战技能，8远程技能"},
                       {"extrafactor", "按等级计算伤害系数的公式，万分比"}})}},
    {1,
     {"修改属性", WithCommonFields(AttributeChange()), "{}",
      WithCommonTexts({{"attrtype", "修改的属性"},
                       {"operate", "absolute为直接增加，其他为属性的万分比"},
                       {"value", "按等级计算数值的公式"},
                       {"spparams", "公式用到的特殊参数，以逗号分隔"}})}},
    {2,
     MakeKind("触发器",
              "triggerid type team unittype subtype race grade range targetnum control sourceType unitlv:f "
              "saveParams:t")},
    {3, MakeKind("眩晕")},
    {4, MakeKind("连击", "prob:f probFunc:f times streakKey")},
    {5, MakeKind("暴击", "prob:f probFunc:f times:f")},
    {6, MakeKind("反击", "prob:f probFunc:f times:f")},
    {7, MakeKind("弹射", "distance number triggerid")},
    {8, MakeKind("伤害修正", correction)},
    {9, MakeKind("按距离修正伤害", correction)},
    {10, MakeKind("按状态修正伤害", std::string(correction) + " owner grouplist:a")},
    {11, MakeKind("驱散", "grouplist:a buffnum")},
    {12, MakeKind("持续伤害", "type value:f")},
    {13, MakeKind("持续治疗", "type value:f")},
    {14, MakeKind("杀死士兵", "value:f")},
    {15, MakeKind("免疫状态", "grouplist:a prob")},
    {16,
     MakeKind("魔法伤害",
              "type attrtype:s value:f extrafactor:f racelist:a typelist:a valuestackmax extraracefactor")},
    {17, MakeKind("魔法治疗", "type attrtype:s value:f")},
    {18, MakeKind("停止行动")},
    {19, MakeKind("祝福")},
    {20, MakeKind("禁用技能")},
    {21, MakeKind("按带状态的士兵修正伤害", std::string(correction) + " team grouplist:a")},
    {22, MakeKind("特殊参数", "name:s value:f")},
    {23, MakeKind("召唤亡灵", "percent")},
    {24, MakeKind("按目标模板修正伤害", std::string(correction) + " filter:t")},
    {25, MakeKind("增加连击", "value:f probFunc:f")},
    {26, MakeKind("标记", "soldierType:a markRange")},
    {27, MakeKind("反弹伤害", "number percent:f range reflectType animaid animaanchor")},
    {28, MakeKind("伤害转治疗", "percent animaid animaanchor")},
    {29, MakeKind("混乱")},
    {30,
     MakeKind("召唤", "templatelist:a initPos countFunc:f starFunc:f levelFunc:f sumTimes addattrlist:t")},
    {31, MakeKind("引用特殊参数", "refKey:s")},
    {32, MakeKind("冲撞", "power powermax")},
    {33, MakeKind("修改状态时间", "team grouplist:a time:f")},
    {34, MakeKind("修改状态组时间", "grouplist:a time:f operate:s")},
    {35, MakeKind("传送", "moveTarget effect")},
    {36, MakeKind("复活", "type value:f")},
    {37, MakeKind("修改技能冷却", "type skilltmplid coldtime")},
    {38, MakeKind("腐朽")},
    {39, MakeKind("枷锁")},
    {40, MakeKind("拒绝行动")},
    {41, MakeKind("瘟疫扩散")},
    {42, MakeKind("追击", "prob:f probFunc:f times:f skillid")},
    {43, MakeKind("防御盾", "projectile damagebuffid")},
    {44, MakeKind("按初始数量伤害", "value:f")},
    {45, MakeKind("士兵数量", "value:f")},
    {46, MakeKind("士兵复活", "value:f")},
    {48, MakeKind("拉到攻击者身边")},
    {49, MakeKind("使用技能", "skillId")},
};

Table EffectDefault() {
    return Table::New(
        {{"group", 1001}, {"type", 0}, {"params", script::ReadLiteral(EffectTemplates.at(0).defaults)}});
}

#include "app/controls/binding.h"
#include "app/controls/hintbase.h"
#include "rules/hero/heromanager.h"
#include "rules/tables/localization.h"

namespace {

class HintHeroExp final : public HintBase {
    Member<engine::Text> heroLevel{*this, "heroLevel"}, heroExp{*this, "heroExp"};
    void onCreate(CallArgs args) override {  // args: a hero with level, quality and exp
        const script::Value& hero = args[0];
        SetLocalString(*heroLevel, hero["level"]);
        script::Value maximum = Heroes().GetLevelMaxExp(hero["quality"].Int(), hero["level"].Int());
        if (maximum.IsNil())
            heroExp->SetText(GetDesc("已达到满级"));
        else
            SetLocalString(*heroExp, hero["exp"], maximum);
    }
};

const ViewClass hintHeroExpView{
    "hint.hintheroexp", {.layout = "ui/hero/hint_hero_exp.csb"}, Make<HintHeroExp>};

}  // namespace

#include "app/views/alliance/uiflag.h"

#include "app/controls/app.h"
#include "app/controls/portraitutil.h"
#include "app/controls/scriptmodule.h"
#include "script/bind.h"
#include "script/colors.h"

using namespace engine;

const std::array<Color, 7> UIFlag::FLAG_COLOR{{{82, 82, 82},  // indexed by "fColor", which starts at 1
                                               {255, 0, 0},
                                               {0, 255, 0},
                                               {52, 138, 255},
                                               {0, 255, 255},
                                               {255, 255, 0},
                                               {255, 0, 255}}};

namespace {

std::string FlagPicturePath(const script::Value& value, const char* numbered) {
    return value.type() == script::Type::Number ? numbered + std::to_string(value.Int()) : value.RawText();
}

const ViewClass flagView{"alliance.uiflag", {}, Make<UIFlag>};
const ScriptModule flagModule{"UIFlag", {{"FLAG_COLOR", script::Field<[] {
                                              script::Table colors = script::Table::New();
                                              for (const Color& color : UIFlag::FLAG_COLOR)
                                                  colors.Append(script::ColorTable(color));
                                              return colors;
                                          }>}}};

}  // namespace

std::shared_ptr<UIFlag> UIFlag::AddTo(Node& area) {
    auto flag = AppStatic->createViewAs<UIFlag>("alliance.uiflag");
    flag->SetPosition(area.GetSize().width / 2, area.GetSize().height / 2);
    area.AddChild(flag);
    return flag;
}

void UIFlag::onCreate(CallArgs) {
    for (NodePtr* layer : {&cloth_, &trimming_, &emblem_}) AddChild(*layer = New<Node>());
}

const script::Methods* UIFlag::ScriptMethods() const {
    constexpr auto update = [](script::Object& self, script::Args args) {
        const Size size{static_cast<float>(args[0]["width"].Number()),
                        static_cast<float>(args[0]["height"].Number())};
        script::ObjectAs<UIFlag>(self).onUpdate(size, args[1], args[2], args[3]);
    };
    static const script::Methods methods{{{"onUpdate", update}}, ViewBase::ScriptMethods()};
    return &methods;
}

void UIFlag::onUpdate(Size size, const script::Value& flag, const script::Value& color,
                      const script::Value& emblem) {
    const IconOptions atOnce{.async = false};
    for (const NodePtr& layer : {cloth_, trimming_, emblem_})
        layer->SetPosition(size.width / 2, size.height / 2);
    SetIcon(*trimming_, FlagPicturePath(flag, "allnflag/flag_bg_"), atOnce);

    const bool numbered = color.type() == script::Type::Number;
    SetIcon(*cloth_, numbered && !flag.IsNil() ? "allnflag/flag_color_" + flag.Text() : color.RawText(),
            atOnce);
    const auto tint =
        numbered ? static_cast<size_t>(std::clamp<int64_t>(color.Int(), 1, FLAG_COLOR.size())) : 0;
    for (const NodePtr& picture : cloth_->Children()) picture->SetTint(tint ? FLAG_COLOR[tint - 1] : Color{});

    const std::string sign = FlagPicturePath(emblem, "allnflag/emblem_");
    const bool moves = !sign.empty() && IsSkeletonExist(sign);
    SetSkeletonAnima(*emblem_, moves ? sign : "");
    SetIcon(*emblem_, moves ? "" : sign, atOnce);
}

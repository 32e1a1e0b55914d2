#pragma once
#include <array>

#include "packages/mvc/viewbase.h"
#include "record/alliance.h"
#include "rules/records/record.h"

// A flag: a coloured cloth with trimming and an emblem. For flags other than those of alliances, a picture
// replaces the cloth.
class UIFlag final : public ViewBase {
  public:
    static const std::array<engine::Color, 7> FLAG_COLOR;
    static std::shared_ptr<UIFlag> AddTo(engine::Node& area);  // centred in `area`

    // `flag`, `color` and `emblem` are numbers or icon names; nil leaves the layer out. The flag is centred
    // in `size`.
    void onUpdate(engine::Size size, const script::Value& flag, const script::Value& color = {},
                  const script::Value& emblem = {});
    void Show(const record::guild& alliance) {
        onUpdate({}, alliance.flag(), alliance.fColor(), alliance.fEmblem());
    }

    const script::Methods* ScriptMethods() const override;

  private:
    void onCreate(CallArgs args) override;
    engine::NodePtr cloth_, trimming_, emblem_;
};

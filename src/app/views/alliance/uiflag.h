#pragma once
#include <array>

#include "packages/mvc/viewbase.h"
#include "rules/records/record.h"

// The flag of an alliance: its cloth in its colour, the trimming, the emblem. Other flags are pictures in the
// cloth's place.
class UIFlag final : public ViewBase {
  public:
    static const std::array<engine::Color, 7> FLAG_COLOR;
    static std::shared_ptr<UIFlag> AddTo(engine::Node& area);  // in its middle

    // Each is a number or the name of an icon; nothing leaves that layer out. The flag stands in the middle
    // of the size.
    void onUpdate(engine::Size size, const script::Value& flag, const script::Value& color = {},
                  const script::Value& emblem = {});
    void Show(const Record& alliance) {
        onUpdate({}, alliance.Int("flag"), alliance.Int("fColor"), alliance.Int("fEmblem"));
    }

    const script::Methods* ScriptMethods() const override;

  private:
    void onCreate(CallArgs args) override;
    engine::NodePtr cloth_, trimming_, emblem_;
};

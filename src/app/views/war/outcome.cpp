#include "app/views/war/outcome.h"

#include "app/views/base/animationutil.h"
#include "app/views/war/citylooks.h"

Outcome::Outcome(Scope& view)
    : ndEmblem(view, "ndEmblem"),
      ndCelebration_(view, "ndCelebration"),
      imgPlain_(view, "imgPlain"),
      lbOutcome_(view, "lbOutcome") {}

// Its picture may come late and takes a size of its own then: that of the emblem belongs to its entrance.
void Outcome::ShowCity(int64_t city) {
    const auto picture = engine::New<engine::Node>();
    ndEmblem->SetScale(1);
    ndEmblem->AddChild(picture);
    ShowCityPicture(*picture, city);
}

void Outcome::Show(bool isSuccess, const std::string& title) {
    constexpr double ribbonUnrolls = 0.4;
    lbOutcome_->SetText(GetDesc(title));
    imgPlain_->SetVisible(!isSuccess);
    if (!isSuccess) return;
    Celebrate(*ndCelebration_, "triumph");
    PopIn(*ndEmblem, ribbonUnrolls);
}

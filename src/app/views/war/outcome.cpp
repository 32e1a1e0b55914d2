#include "app/views/war/outcome.h"

#include "app/views/base/animationutil.h"

Outcome::Outcome(Scope& view)
    : ndEmblem(view, "ndEmblem"),
      ndCelebration_(view, "ndCelebration"),
      imgPlain_(view, "imgPlain"),
      lbOutcome_(view, "lbOutcome") {}

void Outcome::Show(bool isSuccess, const std::string& title) {
    constexpr double ribbonUnrolls = 0.4;
    lbOutcome_->SetText(GetDesc(title));
    imgPlain_->SetVisible(!isSuccess);
    if (!isSuccess) return;
    Celebrate(*ndCelebration_, "triumph");
    PopIn(*ndEmblem, ribbonUnrolls);
}

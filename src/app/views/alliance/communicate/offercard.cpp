#include "app/views/alliance/communicate/offercard.h"

#include "app/controls/binding.h"
#include "app/controls/colorutil.h"
#include "app/controls/feedback.h"
#include "app/controls/portraitutil.h"
#include "config/country.h"
#include "rules/tables/localization.h"
#include "rules/war/officemgr.h"

using namespace engine;

void OfferCard::ShowIcon(const char* icon) { SetIcon(*ndIcon, icon); }

void OfferCard::ShowPerson(const std::string& name, int64_t post, const std::string& title) {
    const config::office office = post ? Offices().getOfficeTmpl(post) : nullptr;
    ndPost->SetVisible(bool(office));
    SetIcon(*ndPostIcon, office ? "nation/servant" + office.icon() : "");
    lbName->SetText(name);
    lbTitle->SetText(GetDesc(title));
}

void OfferCard::ShowProgress(int64_t done, int64_t total) {
    barProgress->SetPercent(total > 0 ? static_cast<float>(100 * done) / static_cast<float>(total) : 100);
    SetLocalString(*lbAmount, done, total);
}

void OfferCard::BindAction(std::function<const char*()> refusal, std::function<void()> act) {
    GrayNode(*btAct, *refusal());
    btAct->OnClick([refusal = std::move(refusal), act = std::move(act)] {
        if (const char* text = refusal(); *text) return FloatMsg(text, false);
        act();
    });
}

#include "app/views/war/battle/battlesides.h"

#include "app/controls/binding.h"
#include "app/controls/colorutil.h"
#include "app/controls/layoutlook.h"
#include "app/controls/portraitutil.h"
#include "app/controls/signalcolors.h"
#include "app/models/campaignmap/campaigncourse.h"
#include "record/season.h"
#include "record/warmap.h"
#include "rules/tables/localization.h"
#include "rules/war/campaignmapmgr.h"

namespace {

void CenterButton(engine::Node& button) {
    const engine::Node& bar = *button.Parent();
    if (!UsesNewDesign(button) && !UsesNewDesign(bar))
        button.SetPosition(bar.GetSize().width / 2, button.Position().y);
}

}  // namespace

BattleSides::BattleSides(Scope& view)
    : defence_(view, "ndIconDef", "ndFlagDef", "lbCountryNameDef", "lbArmyAmtDef", "barArmyDef"),
      attack_(view, "ndIconAtk", "ndFlagAtk", "lbCountryNameAtk", "lbArmyAmtAtk", "barArmyAtk"),
      btAtk_(view, "btAtk"),
      btDef_(view, "btDef") {}

void BattleSides::Side::Show(const std::string& picture, int64_t country, const std::string& text,
                             int64_t left) {
    teams = left;
    // The bar of an unowned city isn't tinted in the colour of such cities, which would be as dark as the
    // bar's background.
    bar->SetTint(CountryColor(country ? country : -1));
    SetIcon(*icon, picture);
    SetIcon(*flag, "nation/flag" + std::to_string(country));
    name->SetText(text);
    SetLocalString(*amount, teams);
}

void BattleSides::ShowDefender(int64_t country, int64_t teams) {
    defence_.Show("other/defence1", country, country ? War().GetHomePlaceName(country) : GetDesc("黑暗守军"),
                  teams);
    UpdateBars();
}

// The bars compare the numbers of teams: the side with more teams has a full bar.
void BattleSides::UpdateBars() {
    const auto most = static_cast<float>(std::max<int64_t>({1, attack_.teams, defence_.teams}));
    for (Side* side : {&attack_, &defence_})
        side->bar->SetPercent(100 * static_cast<float>(side->teams) / most);
}

void BattleSides::ShowAttackers(const std::vector<int64_t>& countries, int64_t teams, const char* nobodys) {
    const int64_t first = countries.empty() ? 0 : countries.front();
    std::string text = first ? War().GetHomePlaceName(first) : GetDesc(nobodys);
    if (countries.size() > 1)
        text = GetDesc("{1}等{2}个国家", text, localization.GetZhNum(static_cast<int>(countries.size())));
    attack_.Show("other/attack1", first, text, teams);
    UpdateBars();
}

void BattleSides::HideAttackers() {
    ShowWithBackground({&*attack_.icon, &*attack_.flag, &*attack_.name, &*attack_.amount, &*attack_.bar},
                       false);
}

void BattleSides::ShowDispatchButton(int64_t cityId) {
    const auto city = War().City(cityId);
    const auto joiner = War().Joiner();
    const bool defends = city && joiner && city->countryId() == joiner->countryId();
    btAtk_->SetVisible(!defends);
    btDef_->SetVisible(defends);
    CenterButton(defends ? *btDef_ : *btAtk_);
    for (const auto* button : {&btAtk_, &btDef_})
        (*button)->OnClick([cityId] { Campaign().triggerWarCityOpt(CITY_OPT_TYPE::MOVEARMY, cityId); });
}

void BattleSides::ShowDefendButton(bool isPossible, std::function<void()> tapped) {
    btAtk_->SetVisible(false);
    btDef_->SetVisible(true);
    CenterButton(*btDef_);
    btDef_->SetEnabled(isPossible);
    GrayNode(*btDef_, !isPossible);
    btDef_->OnClick(std::move(tapped));
}

std::vector<int64_t> AttackersOf(int64_t bits) {
    constexpr int64_t last = 6;  // higher bits stand for monsters
    std::vector<int64_t> countries;
    for (int64_t bit = 0; bit < last; ++bit)
        if (bits >> bit & 1) countries.push_back(bit + 1);
    return countries;
}

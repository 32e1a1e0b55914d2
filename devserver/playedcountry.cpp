#include "devserver/played.h"
#include "native/msgtag.h"
#include "rules/war/officemgr.h"

namespace dev {
namespace {

// With all his teams.
void ClaimThrone(Lord& lord) {
    const auto teams = lord.All("team");
    TqrNetMsg claim(MSG_TAG::War_ServantFight);
    claim.Write(std::ssize(teams));
    for (const Row* team : teams) claim.Write(team->id());
    Server::Ask(lord, claim);
}

// Players who ask for a post have one, as long as there are any.
void Reign(Lord& lord) {
    for (const Row* asked : lord.All("warCountryServantApply")) {
        if (lord.One("warCountryServant", {{"warPlayerId", asked->Int("warPlayerId")}})) continue;
        for (int64_t post = OfficeMgr::King + 1; Offices().getOfficeTmpl(post); ++post)
            if (!lord.One("warCountryServant", {{"tmplId", post}})) return void(Ask(lord, MSG_TAG::War_ServantAppoint, asked->Int("warPlayerId"), post));
    }
}

}  // namespace

void ServeCountry(Lord& lord) {
    constexpr int64_t claims = 20, contests = 600;  // one in so many times
    if (!lord.One("warjoiner")) return;
    Ask(lord, MSG_TAG::War_UpgradeWarTitle);
    const Row* king = lord.One("warCountryServant", {{"tmplId", OfficeMgr::King}});
    if (king && king->Int("warPlayerId") == lord.playerId()) return Reign(lord);
    if (lord.realm().Lot(king ? contests : claims) == 0) ClaimThrone(lord);
}

}  // namespace dev

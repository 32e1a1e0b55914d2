#include "app/views/chat/chatcells.h"

#include "app/controls/portraitutil.h"
#include "record/player.h"
#include "record/social.h"
#include "rules/social/writtentext.h"
#include "rules/tables/localization.h"
#include "rules/war/campaignmapmgr.h"

namespace {

// Whether the name of the speaker's war contains the number `war`. Digits of a longer number don't count.
bool IsNameOfWar(const std::string& warName, int64_t war) {
    const std::string number = std::to_string(war);
    auto isDigit = [&](size_t i) {
        return i < warName.size() && std::isdigit(static_cast<unsigned char>(warName[i]));
    };
    for (size_t at = 0; (at = warName.find(number, at)) != std::string::npos; ++at)
        if (!isDigit(at - 1) && !isDigit(at + number.size())) return true;
    return false;
}

}  // namespace

void UIChatCountryNode::onUpdate(const record::talk& talk, bool showTime, bool isFlip, int64_t type) {
    int64_t country = talk.countryId();
    std::string countryName = country > 0 ? War().GetHomePlaceName(country) : "";
    ShowOffice(talk.talkParam());
    labelTinyName->SetVisible(!countryName.empty());
    SetLocalString(*labelTinyName, countryName);
    labelName->SetText(talk.talkPlayerName());
    SetIcon(*nodeFlag, "nation/flag" + std::to_string(country));
    ndSameWar->SetVisible(type == TalkType::World);
    auto own = OneRecord<record::dsplayerinfo>({.infoPlayerId = PlayerId()});
    bool same = own && IsNameOfWar(talk.playerWarName(), own->warCampaignId());
    lbSameWar->SetVisible(same);
    lbNotSameWar->SetVisible(!same);
    ShowSpeech(TranslateServerText(talk.content()), talk.time(), showTime, isFlip);
}

void UIChatGuildNode::onUpdate(const record::talk& talk, bool showTime, bool isFlip, int64_t type) {
    ShowOffice(type == TalkType::Country ? talk.talkParam() : "");
    nodeFlag->SetVisible(false);  // all speakers belong to the same country
    labelTinyName->SetVisible(false);
    labelName->SetText(talk.talkPlayerName());
    ndSameWar->SetVisible(false);
    ShowSpeech(TranslateServerText(talk.content()), talk.time(), showTime, isFlip);
}

namespace {
const ViewClass countryNode{
    "chat.uichatcountrynode", {.layout = SpeechCell::layout}, Make<UIChatCountryNode>};
const ViewClass guildNode{"chat.uichatguildnode", {.layout = SpeechCell::layout}, Make<UIChatGuildNode>};
}  // namespace

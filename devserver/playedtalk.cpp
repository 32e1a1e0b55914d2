#include <ranges>

#include "config/season.h"
#include "config/warmap.h"
#include "devserver/features/alliance.h"
#include "devserver/features/citybattle.h"
#include "devserver/features/mail.h"
#include "devserver/played.h"
#include "message/alliance.h"
#include "message/mail.h"
#include "message/social.h"
#include "native/tags/people.h"
#include "record/country.h"
#include "record/mail.h"
#include "record/player.h"
#include "record/season.h"
#include "record/social.h"
#include "record/warmap.h"
#include "row/alliance.h"
#include "row/own.h"
#include "row/player.h"
#include "rules/social/mailbox.h"
#include "rules/social/writtentext.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/officemgr.h"

namespace dev {

// Skips the lines that were said last, up to two thirds of all, and picks one of the others at random.
std::string RandomLine(Lord& lord, const char* occasion, const std::vector<PlaceholderValue>& places) {
    std::vector<std::string> lines;
    for (const script::Entry& line : PeopleTable("lines").Sub(occasion).Entries()) {
        const std::string text = line.value.Text();
        lines.push_back(
            MarkServerText(text.find('{') == std::string::npos ? Markup(text) : Markup(text, places)));
    }
    const size_t most = lines.size() * 2 / 3;
    std::set<std::string> heard;
    for (const char* tag : {"talk", "guildtalk"})
        for (const Row* said : lord.All(tag) | std::views::reverse)
            if (heard.size() < most && std::ranges::find(lines, said->Text("content")) != lines.end())
                heard.insert(said->Text("content"));
    std::erase_if(lines, [&](const std::string& line) { return heard.contains(line); });
    return lord.realm().RandomOf(lines);
}

bool IsCompatriot(Lord& lord, Lord& other) { return Profile(lord).countryId() == Profile(other).countryId(); }
bool IsAlly(Lord& lord, Lord& other) {
    const record::guildmember *own = MembershipOf(lord), *his = MembershipOf(other);
    return own && his && own->guildId() == his->guildId();
}

namespace {

bool IsQuestion(const std::string& words) {
    return words.find('?') != std::string::npos || words.find("？") != std::string::npos;
}

bool Say(Lord& lord, int64_t channel, const std::string& line) {
    return SendRequest(lord, request::Talk_Send{.type = channel, .icon = "", .text = line});
}
bool SayToAlliance(Lord& lord, const std::string& line) {
    return SendRequest(lord, request::Guild_TalkCreate{.unused = 0, .text = line});
}

bool IsLedByPlayer(Realm& realm, int64_t id) {
    Lord* lord = realm.Find(id);
    return lord && !lord->FindOne<row::played>();
}

bool IsGreeting(const std::string& words) {
    std::string lower = words + " ";
    for (char& letter : lower) letter = static_cast<char>(std::tolower(static_cast<unsigned char>(letter)));
    for (const script::Entry& entry : PeopleTable("greetings").Entries()) {
        const std::string word = entry.value.Text();
        if (lower.starts_with(word) && !std::isalpha(static_cast<unsigned char>(lower[word.size()])))
            return true;
    }
    return false;
}

// Returns the reply to the last message in a chat if a player wrote it, or "" if there is nothing to answer.
// Every question and greeting gets a reply, and every second of the other messages.
template <class Line>
std::string AnswerTo(Lord& lord, const std::vector<Line*>& said) {
    constexpr int64_t soon = 10;
    if (said.empty()) return "";
    const Line& last = *said.back();
    if (last.time() + soon > lord.Now() || !IsLedByPlayer(lord.realm(), last.talkPlayerId())) return "";
    const std::string& words = last.content();
    if (IsQuestion(words)) return RandomLine(lord, "question");
    if (IsGreeting(words)) return RandomLine(lord, "greeting");
    return last.id() % 2 ? RandomLine(lord, "reply") : "";
}
bool Answer(Lord& lord) {
    for (const int64_t channel : {TalkType::World, TalkType::Region, TalkType::Country})
        if (const std::string answer = AnswerTo(lord, lord.All<record::talk>({.type = channel}));
            !answer.empty())
            return Say(lord, channel, answer);
    const std::string answer = AnswerTo(lord, lord.All<row::guildtalk>());
    return !answer.empty() && SayToAlliance(lord, answer);
}

// Thanks an ally who has helped, but each player at most once in ten minutes.
bool Thank(Lord& lord) {
    constexpr int64_t rarely = 600;
    for (Lord* other : lord.realm().Lords()) {
        row::greeted* known =
            other->IsOnline() && IsAlly(lord, *other) ? other->FindOne<row::greeted>() : nullptr;
        if (!known || known->helped() <= known->thanked() || known->thanked() + rarely > lord.Now()) continue;
        known->Set({.thanked = lord.Now()});
        return SayToAlliance(
            lord, RandomLine(lord, "thanks", {{"name", other->FindOrThrow<record::player>().name()}}));
    }
    return false;
}

// Welcomes each player once they have a name. Congratulates them on becoming king, on a higher title
// and on every fifth level.
bool SpeakOfPlayers(Lord& lord) {
    constexpr int64_t step = 5, commoner = 1;  // `commoner`: the title that everybody starts with
    for (Lord* other : lord.realm().Lords()) {
        const auto& player = other->FindOrThrow<record::player>();
        const std::string& name = player.name();
        if (!other->IsOnline() || name == DefaultName(*other) || name == unnamed) continue;
        const auto* throne = lord.FindOne<record::warCountryServant>(
            {.tmplId = OfficeMgr::King, .warPlayerId = other->playerId()});
        const auto* fighter = IsCompatriot(lord, *other) ? other->FindOne<record::warjoiner>() : nullptr;
        const int64_t level = player.level() / step * step, reign = throne ? throne->endTime() : 0,
                      title = fighter ? fighter->workId() : 0;
        auto& known = FindOrAdd<row::greeted>(*other);
        if (!known.welcomed()) {
            for (const auto& [field, value] :
                 {std::pair("welcomed", int64_t{1}), {"level", level}, {"title", title}})
                known.Set(field, value);
            return Say(lord, TalkType::World, RandomLine(lord, "arrival", {{"name", name}}));
        }
        const auto hasGrown = [&](const char* field, int64_t value) {
            if (value <= known.Int(field)) return false;
            known.Set(field, value);
            return true;
        };
        if (hasGrown("reignsUntil", reign))
            return Say(lord, TalkType::Country, RandomLine(lord, "king", {{"name", name}}));
        if (hasGrown("title", title) && title > commoner)
            return Say(
                lord, TalkType::Country,
                RandomLine(lord, "title", {{"name", name}, {"title", War().GetWarTitleTmpl(title).name()}}));
        if (hasGrown("level", level))
            return Say(lord, TalkType::World,
                       RandomLine(lord, "rise", {{"name", name}, {"level", std::to_string(level)}}));
    }
    return false;
}

// Comments on a city that the lord's country has just taken, unless another lord has already done so.
bool CheerConquest(Lord& lord) {
    constexpr int64_t fresh = 300;
    const int64_t own = Profile(lord).countryId();
    const auto said = lord.All<record::talk>({.type = TalkType::Country});
    for (const auto* news : lord.All<record::notice>() | std::views::reverse) {
        if (news->startTime() + fresh < lord.Now()) return false;
        for (const auto* held : lord.All<record::warcity>({.countryId = own})) {
            if (news->content() != ConquestNews(own, held->cityId())) continue;
            const std::string city = War().GetWarMapTmpl(held->cityId()).name();
            const auto isSaid = [&](const auto* line) {
                return line->time() >= news->startTime() && line->content().find(city) != std::string::npos;
            };
            if (std::ranges::none_of(said, isSaid))
                return Say(lord, TalkType::Country, RandomLine(lord, "taken", {{"city", city}}));
        }
    }
    return false;
}

template <class Line>
bool IsQuiet(Lord& lord, const std::vector<Line*>& said, int64_t pause) {
    return said.empty() || said.back()->time() + pause <= lord.Now();
}

bool TalkToAlliance(Lord& lord) {
    constexpr int64_t quiet = 300;
    return MembershipOf(lord) && IsQuiet(lord, lord.All<row::guildtalk>(), quiet) &&
           SayToAlliance(lord, RandomLine(lord, "alliance"));
}

// Welcomes a new member of the alliance, unless two others have already done so.
bool Welcome(Lord& lord) {
    constexpr int64_t fresh = 600;
    constexpr int enough = 2;
    constexpr const char* joined[] = {"Guild_TalkJoin", "Guild_TalkApproveJoin", "Guild_TalkInviteJoin"};
    int words = 0;
    for (const auto* line : lord.All<row::guildtalk>() | std::views::reverse) {
        if (line->time() + fresh < lord.Now() || words >= enough || line->talkPlayerId() == lord.playerId())
            return false;
        if (std::ranges::any_of(
                joined, [&](const char* kind) { return line->talkType() == LogicGlobalDef.Int(kind); }))
            return SayToAlliance(lord, RandomLine(lord, "welcome"));
        words += line->type() && !IsLedByPlayer(lord.realm(), line->talkPlayerId());
    }
    return false;
}

// Writes into the guestbook of a random alliance.
bool Visit(Lord& lord) {
    constexpr int64_t visits = 15;  // the lord writes in one of this many turns
    const auto* host = lord.realm().RandomOf(lord.All<record::guild>());
    const auto* own = MembershipOf(lord);
    if (lord.realm().RandomBelow(visits) || (own && own->guildId() == host->id())) return false;
    return SendRequest(lord,
                       request::Guild_NoteWrite{
                           .playerId = 0, .guildId = host->id(), .text = RandomLine(lord, "guestbook")});
}

}  // namespace

bool Talk(Lord& lord) {
    if (Welcome(lord) || Answer(lord) || Thank(lord) || SpeakOfPlayers(lord) || CheerConquest(lord))
        return true;
    struct {
        int64_t channel;
        const char* occasion;
        int64_t quiet;
    } constexpr places[] = {{TalkType::World, "world", 120},
                            {TalkType::Region, "region", 300},
                            {TalkType::Country, "country", 240}};
    for (const auto& [channel, occasion, quiet] : places)
        if (IsQuiet(lord, lord.All<record::talk>({.type = channel}), quiet)) {
            const std::string country = War().GetHomePlaceName(Profile(lord).countryId());
            return Say(lord, channel, RandomLine(lord, occasion, {{"country", country}}));
        }
    return TalkToAlliance(lord) || Visit(lord);
}

// Answers one letter and deletes it. Letters that the server wrote in a player's name, for example about an
// application, get no answer.
bool AnswerLetter(Lord& lord) {
    for (auto* mail : lord.All<record::mail>()) {
        if (MailKindOf(*mail) != MailKind::Letter || mail->time() + 10 > lord.Now()) continue;
        const int64_t id = mail->id();
        const std::string from = mail->param();
        const bool invited = LetterKindOf(*mail) == LetterKind::Invitation;
        if (invited)
            SendRequest(
                lord, request::Guild_Join{.playerId = 0, .guildId = std::atoll(from.c_str()), .mailId = id});
        else if (Lord* other = FindLordNamed(lord.realm(), from);
                 other && !other->FindOne<row::played>() && !IsServerText(mail->desc()))
            SendRequest(lord,
                        LetterTo(from, RandomLine(lord, IsQuestion(mail->desc()) ? "advice" : "answer")));
        SendRequest(lord, request::Mail_Delete{.kind = int64_t{MailKind::Letter}, .mailId = id});
        return true;
    }
    return false;
}

}  // namespace dev

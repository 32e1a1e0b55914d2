#include "devserver/quirks.h"

#include <sstream>

#include "base/clock.h"
#include "base/format.h"
#include "base/text.h"
#include "devserver/schemas.h"
#include "message/lands.h"
#include "native/tags/refusals.h"

namespace dev {
namespace {

const std::set<std::string> allQuirks{"replies", "later", "single", "login", "fights", "silent", "past"};
// Not part of "all", since with it the alliance is missing after a login.
const std::string onlyAsked = "asked";
const std::set<std::string> toldWhenAsked{"guild", "guildmember", "countryRedTaken", "playerborrow"};
const std::set<std::string> firstRecords{"player", "dsplayerinfo", "warplayer"};
const std::set<std::string> lasting{"trainsoldier", "holycity", "monstercity", "lostcity",
                                    "countryfight", "wartime",  "warcastellan"};

// True if the request only reports something and needs no reply. Some tags are used
// for both kinds of requests.
bool IsReport(const TqrNetMsg& request) {
    const int tag = request.Tag();
    // Reports which part of the map the player sees.
    if (tag == MSG_TAG::War_Enter) return request.ReadNumber() >= 0;
    if (tag == MSG_TAG::Building_BootCampBuy) return request::Building_BootCampBuy::Read(request).amount == 0;
    return HasNoReply(tag);
}

// True if the request asks for records. The reply then means that all of them have been sent.
bool AsksForRecords(int tag) {
    switch (tag) {
        case MSG_TAG::Guild_All:
        case MSG_TAG::Guild_ApplyShow:
        case MSG_TAG::Guild_Request:
        case MSG_TAG::Mail_Detail:
        case MSG_TAG::Rank_Request: return true;
        default: return false;
    }
}

}  // namespace

Quirks::Quirks(const std::string& names) {
    for (const std::string& name : base::Split(names))
        if (name == "all")
            names_.insert(allQuirks.begin(), allQuirks.end());
        else if (const std::string begins = "later:"; name.starts_with(begins))
            names_.insert("later"), late = std::stod(name.substr(begins.size()));
        else if (allQuirks.contains(name) || name == onlyAsked)
            names_.insert(name);
        else
            throw std::invalid_argument(base::Format("QUIRKS contains the unknown word \"%s\"", name));
}

Quirks Quirks::FromEnvironment() {
    const char* names = std::getenv("QUIRKS");
    return Quirks(names ? names : "");
}

void Quirks::RemoveReply(const TqrNetMsg& request, std::string& outgoing, size_t start) const {
    if (!Has("silent") || !IsReport(request)) return;
    const std::string agreed = TqrNetMsg(request.Tag()).Write("").ToBytes();
    if (const size_t place = outgoing.find(agreed, start); place != std::string::npos)
        outgoing.erase(place, agreed.size());
}

// One record of a sync message.
struct DelayQueue::News {
    std::string tag;
    int64_t structtag, id;
    bool gone;
    TqrNetMsg values;

    static std::vector<News> ReadAll(const TqrNetMsg& sync) {
        std::vector<News> all;
        for (bool gone : {false, true})
            for (int tables = sync.ReadCount(); tables > 0; --tables) {
                const std::string tag = sync.ReadString();
                const int64_t structtag = sync.ReadLLong();
                const size_t columns = gone ? 0 : ClientSchema(tag)->columns.size();
                for (int64_t rows = sync.ReadLLong(); rows > 0; --rows) {
                    all.push_back({tag, structtag, sync.ReadLLong(), gone, {}});
                    all.back().values.AppendFrom(sync, columns);
                }
            }
        return all;
    }

    static std::string BuildMessage(int64_t source, std::span<const News> some) {
        TqrNetMsg sync(MSG_TAG::MsgTpLogicSyncData);
        sync.Write(source);
        for (bool gone : {false, true}) {
            sync.Write(std::ranges::count(some, gone, &News::gone));
            for (const News& one : some)
                if (one.gone == gone) {
                    sync.Write(one.tag).Write(one.structtag).Write(1).Write(one.id);
                    one.values.Rewind();
                    if (!gone) sync.AppendFrom(one.values, ClientSchema(one.tag)->columns.size());
                }
        }
        return sync.ToBytes();
    }

    // Moves the record's end time into the past.
    void MoveEndToPast(int64_t now) {
        TqrNetMsg ended;
        values.Rewind();
        for (const RecordSchema::Column& column : ClientSchema(tag)->columns) {
            if (column.name != "endTime") {
                ended.AppendFrom(values, 1);
                continue;
            }
            const int64_t end = values.ReadLLong();
            ended.Write(end > 0 ? std::min(end, now - 1) : now - 1);
        }
        values = ended;
        gone = false;
    }
};

void DelayQueue::Hold(std::deque<DelayedFrame>& held, const std::string& frame, double due) {
    // Delays the message at least as long as the one before it, so that an older state of a record never
    // arrives after a newer one.
    held.push_back({held.empty() ? due : std::max(due, held.back().due), frame});
}

void DelayQueue::Release(std::deque<DelayedFrame>& held, std::string& outgoing) {
    for (; !held.empty() && held.front().due <= base::TheClock().MonotonicTime(); held.pop_front())
        outgoing += held.front().frame;
}

void DelayQueue::ReleaseRecords(std::string& outgoing) {
    Release(first_, outgoing);
    Release(records_, outgoing);
}

void DelayQueue::TakeRecords(const Quirks& quirks, const TqrNetMsg& sync, int64_t now) {
    const double time = base::TheClock().MonotonicTime(),
                 due = time + (quirks.Has("later") ? quirks.late : 0);
    const int64_t source = sync.ReadLLong();
    std::vector<News> all = News::ReadAll(sync);
    if (quirks.Has("past"))
        for (News& one : all)
            if (lasting.contains(one.tag)) {
                auto& told = lasting_[one.tag];
                if (one.gone && told.contains(one.id)) {
                    one.values = told[one.id];
                    one.MoveEndToPast(now);
                }
                told[one.id] = one.values;
            }
    if (quirks.Has(onlyAsked)) {
        const auto held = std::ranges::stable_partition(
            all, [](const News& one) { return !toldWhenAsked.contains(one.tag); });
        if (!held.empty()) unasked_ += News::BuildMessage(source, {held.begin(), held.end()});
        all.erase(held.begin(), held.end());
    }
    if (quirks.Has("single") && ++turn_ % 2) std::ranges::reverse(all);
    const auto rest =
        std::ranges::stable_partition(all, [](const News& one) { return firstRecords.contains(one.tag); });
    const auto hold = [&](std::deque<DelayedFrame>& held, std::span<const News> some, double when) {
        if (some.empty()) return;
        if (!quirks.Has("single")) return Hold(held, News::BuildMessage(source, some), when);
        for (const News& one : some) Hold(held, News::BuildMessage(source, {&one, 1}), when);
    };
    hold(time < restComes_ ? first_ : records_, {all.begin(), rest.begin()}, due);
    hold(records_, rest, std::max(due, restComes_));
}

std::string DelayQueue::QueueAndRelease(const Quirks& quirks, const std::string& told, int64_t now) {
    constexpr double delays[] = {0.2, 0.5, 1};
    std::string outgoing;
    std::string_view bytes = told;
    const bool comeFirst = !quirks.Has("replies") && !quirks.Has("later");
    for (TqrNetMsg message; TqrNetMsg::ExtractFirst(bytes, message);) {
        const int tag = message.Tag();
        const double time = base::TheClock().MonotonicTime();
        if (tag == MSG_TAG::MsgTpLogicSyncData) {
            TakeRecords(quirks, message, now);
            if (comeFirst) ReleaseRecords(outgoing);
        } else if (AsksForRecords(tag)) {
            if (!unasked_.empty()) Hold(records_, std::exchange(unasked_, {}), time);
            Hold(records_, message.ToBytes(), time);
        } else if (tag == MSG_TAG::Combat_Start) {
            const double pause =
                quirks.Has("fights") ? delays[static_cast<size_t>(++turn_) % std::size(delays)] : 0;
            Hold(records_, message.ToBytes(), time + pause);
            if (comeFirst) ReleaseRecords(outgoing);
        } else {
            if (tag == MSG_TAG::MsgTpChannelLogin && quirks.Has("login")) restComes_ = time + 1;
            outgoing += message.ToBytes();
        }
    }
    ReleaseRecords(outgoing);
    return outgoing;
}

}  // namespace dev

// Random requests that the game's client would never send.
#include <random>

#include "base/log.h"
#include "devserver/servertest.h"
#include "message/country.h"
#include "native/tags/session.h"
#include "record/army.h"
#include "record/player.h"
#include "rules/economy/currencytypes.h"
#include "support/fuzz.h"

namespace {

using namespace dev;

struct RandomRequests : ServerTest {
    static constexpr int64_t largest = int64_t{1} << 53;
    static constexpr const char* aCount = "count";  // the number of values that follow
    std::mt19937 random;
    std::vector<std::string> mistakes;  // errors of the server itself
    std::vector<std::string> kindsHere;  // tags of all rows that the lord has
    // What the server expects, by request and position of the value: `aCount`, or a tag for the id of a row
    // with this tag.
    std::map<std::pair<int, int>, std::string> wantedAt;
    base::PrintFunc former;

    void SetUp() override {
        ServerTest::SetUp();
        former = base::SetPrintFunc([](const std::string&) {});
        base::SetErrorHook([this](const std::string& text, base::Harm) {
            // The server also reports that the client's fight differs from its own, and requests that it can't
            // read. Both are no mistakes here.
            const bool isWordAgainstWord = text.find("the client") != std::string::npos;
            const bool isUnreadable = text.find(": message ") != std::string::npos;
            if (!isWordAgainstWord && !isUnreadable) mistakes.push_back(text);
        });
    }
    void TearDown() override {
        base::SetErrorHook(nullptr);
        base::SetPrintFunc(former);
        ServerTest::TearDown();
    }

    // Returns a number from the lord's rows, of the wanted kind if possible, or an unusual number.
    int64_t AnyNumber(Lord& lord, const std::string& wanted) {
        constexpr int64_t edges[] = {INT64_MIN, INT64_MAX, -largest,         largest, largest - 1,
                                     INT32_MIN, INT32_MAX, int64_t{1} << 32, -1,      0};
        if (wanted == aCount && random() % 4) return 1;
        if (random() % 4 == 0)
            return random() % 4 ? static_cast<int64_t>(random() % 12) - 2
                                : edges[random() % std::size(edges)];
        std::vector<Row*> rows = wanted.empty() || wanted == aCount ? std::vector<Row*>() : lord.All(wanted);
        if (rows.empty()) rows = lord.All(kindsHere[random() % kindsHere.size()]);
        if (rows.empty()) return 1;
        const Row& row = *rows[random() % rows.size()];
        const auto& columns = row.schema().columns;
        const RecordSchema::Column& column = columns[random() % columns.size()];
        return column.isText || random() % 2 ? row.id() : row.Int(column.name);
    }
    static std::vector<std::string> KindsOf(const Lord& lord) {
        std::set<std::string> kinds;
        for (const Room& room : lord.rooms())
            for (const Row* row : lord.realm().RowsIn(room)) kinds.insert(row->tag());
        return {kinds.begin(), kinds.end()};
    }
    // Sends the request again and again with one more value, as long as the server expects more.
    void Send(Lord& lord, int tag) {
        constexpr int longest = 30;
        const std::string missed = "the player has no such ";
        const char* texts[] = {"", "x", "lord", "player", "\xff\xfe", "{1}", "return {", "1,2,3"};
        TqrNetMsg request(tag);
        for (int place = 0; place < longest; ++place) {
            const std::string refusal = Server::SendRequest(lord, request);
            if (refusal.starts_with(missed)) wantedAt[{tag, place - 1}] = refusal.substr(missed.size());
            if (refusal.find("ends before the last") != std::string::npos)
                wantedAt.try_emplace({tag, place - 1}, aCount);
            // The name of a missing value, such as "heroId", may tell which row's id is expected.
            for (const std::string& kind : kindsHere)
                if (refusal.ends_with("\"" + kind + "Id\"")) wantedAt[{tag, place}] = kind;
            if (refusal.find("ends") == std::string::npos) return;
            if (random() % 8)
                request.Write(AnyNumber(lord, wantedAt[{tag, place}]));
            else
                request.Write(texts[random() % std::size(texts)]);
        }
    }
};

}  // namespace

TEST_F(RandomRequests, CauseNoServerErrors) {
    std::vector<int> tags = Server::HandledTags();
    std::erase(tags, MSG_TAG::Mgr_Timer);  // belongs to another test
    ForSeeds([&](unsigned seed) {
        random.seed(seed);
        Server server;
        Lord &lord = server.FindOrCreateLord("lord30"), &other = server.FindOrCreateLord("lord30 Other");
        for (Lord* who : {&lord, &other}) Server::HandleLogin(*who);
        ASSERT_EQ(FoundAlliance(lord), "");
        const auto teams = lord.All<record::team>();
        ASSERT_EQ(
            SendRequest(lord, request::War_ServantFight{.teamIds = {teams.at(0)->id(), teams.at(1)->id()}}),
            "")
            << "the lord becomes king";
        kindsHere = KindsOf(lord);
        constexpr size_t each = 5;
        for (size_t i = 0; i < each * tags.size() && mistakes.empty(); ++i) {
            const int tag = tags[random() % tags.size()];
            Send(lord, tag);
            const auto& player = lord.FindOrThrow<record::player>();
            for (int currency = CURRENCY_TYPE::RMB; currency <= CURRENCY_TYPE::ChallengeNum; ++currency) {
                constexpr int64_t aFortune = 1'000'000'000;
                const int64_t held = player.Int(CURRENCY_NAME(currency));
                ASSERT_TRUE(held >= 0 && held < aFortune)
                    << CURRENCY_NAME(currency) << " " << held << " after request " << tag;
            }
            clock.Advance(60);
            server.realm.Advance();
        }
        EXPECT_TRUE(mistakes.empty()) << mistakes.front();
    });
}

// Random requests that the game's client would never send.
#include <random>

#include "base/log.h"
#include "devserver/servertest.h"
#include "message/all.h"
#include "record/army.h"
#include "record/player.h"
#include "rules/economy/currencytypes.h"
#include "support/fuzz.h"

namespace {

using namespace dev;

struct RandomRequests : ServerTest {
    static constexpr int64_t largest = int64_t{1} << 53;
    std::mt19937 random;
    std::vector<std::string> mistakes;  // errors of the server itself
    std::vector<std::string> kindsHere;  // tags of all rows that the lord has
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

    // Returns a number from the lord's rows, or an unusual number. For a value such as "heroId" it is mostly the
    // id of such a row.
    int64_t AnyNumber(Lord& lord, std::string_view name) {
        constexpr int64_t edges[] = {INT64_MIN, INT64_MAX, -largest,         largest, largest - 1,
                                     INT32_MIN, INT32_MAX, int64_t{1} << 32, -1,      0};
        if (random() % 4 == 0)
            return random() % 4 ? static_cast<int64_t>(random() % 12) - 2
                                : edges[random() % std::size(edges)];
        const std::string kind(name.substr(0, name.size() - (name.ends_with("Id") ? 2 : 0)));
        const bool isKind = std::ranges::binary_search(kindsHere, kind);
        const std::vector<Row*> rows = lord.All(isKind ? kind : kindsHere[random() % kindsHere.size()]);
        if (rows.empty()) return 1;
        const Row& row = *rows[random() % rows.size()];
        const auto& columns = row.schema().columns;
        const RecordSchema::Column& column = columns[random() % columns.size()];
        return column.isText || random() % 2 ? row.id() : row.Int(column.name);
    }
    std::string AnyText() {
        const char* texts[] = {"", "x", "lord", "player", "\xff\xfe", "{1}", "return {", "1,2,3"};
        return texts[random() % std::size(texts)];
    }
    static std::vector<std::string> KindsOf(const Lord& lord) {
        std::set<std::string> kinds;
        for (const Room& room : lord.rooms())
            for (const Row* row : lord.realm().RowsIn(room)) kinds.insert(row->tag());
        return {kinds.begin(), kinds.end()};
    }
    // A request of a client with errors: too short, or with texts in place of numbers and the reverse.
    TqrNetMsg Damage(Lord& lord, const TqrNetMsg& request) {
        TqrNetMsg damaged(request.Tag());
        while (!request.AtEnd() && random() % 8)
            if (random() % 8)
                damaged.AppendFrom(request, 1);
            else
                random() % 2 ? damaged.Write(AnyText()) : damaged.Write(AnyNumber(lord, "")),
                    TqrNetMsg().AppendFrom(request, 1);
        return damaged;
    }
};

// Gives the classes of requests random values.
struct AnyValues {
    RandomRequests& test;
    Lord& lord;
};
template <class T>
T ReadValue(const AnyValues& any, const char* name) {
    if constexpr (OptionalValue<T>) {
        return any.test.random() % 2 ? T() : ReadValue<typename T::value_type>(any, name);
    } else if constexpr (std::is_same_v<T, std::string>) {
        return any.test.AnyText();
    } else if constexpr (ListOfValues<T>) {
        T list;
        for (size_t left = any.test.random() % 4; left > 0; --left)
            list.push_back(ReadValue<typename T::value_type>(any, name));
        return list;
    } else if constexpr (requires { T::Read(any); }) {
        return T::Read(any);
    } else {
        return static_cast<T>(any.test.AnyNumber(any.lord, name));
    }
}

}  // namespace

TEST_F(RandomRequests, CauseNoServerErrors) {
    std::vector<TqrNetMsg (*)(const AnyValues&)> requests;
    ForEachRequest([&]<class Request>() {
        if (std::ranges::count(Server::HandledTags(), Request::messageTag))
            requests.push_back([](const AnyValues& any) { return TqrNetMsg(Request::Read(any)); });
    });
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
        for (size_t i = 0; i < each * requests.size() && mistakes.empty(); ++i) {
            TqrNetMsg request = requests[random() % requests.size()]({*this, lord});
            if (random() % 4 == 0) request = Damage(lord, request);
            SendRequest(lord, request);
            const auto& player = lord.FindOrThrow<record::player>();
            for (int currency = CURRENCY_TYPE::RMB; currency <= CURRENCY_TYPE::ChallengeNum; ++currency) {
                constexpr int64_t aFortune = 1'000'000'000;
                const int64_t held = player.Int(CURRENCY_NAME(currency));
                ASSERT_TRUE(held >= 0 && held < aFortune)
                    << CURRENCY_NAME(currency) << " " << held << " after request " << request.Tag();
            }
            clock.Advance(60);
            server.realm.Advance();
        }
        EXPECT_TRUE(mistakes.empty()) << mistakes.front();
    });
}

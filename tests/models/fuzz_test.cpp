// Feeds the readers of external data with broken copies of valid texts.
#include "native/netmsg.h"
#include "native/tags/session.h"
#include "rules/records/playerdatamgr.h"
#include "script/script.h"
#include "support/fuzz.h"

TEST_F(Fuzz, MessagesAreReadOrRefused) {
    auto& data = GetManager<PlayerDataMgr>();
    TqrNetMsg sync(MSG_TAG::MsgTpLogicSyncData), filtered(MSG_TAG::MsgTpLogicSyncDataByFilter), plain(5);
    auto table = [&](TqrNetMsg& message, const char* tag) {
        message.Write(tag).Write(static_cast<int64_t>(data.Schema(tag)->structtag));
    };
    auto row = [&](TqrNetMsg& message, int id) {
        message.Write(id);
        for (size_t i = 0; i < data.Schema("item")->columns.size(); ++i) message.Write(100);
    };
    sync.Write(256).Write(1);
    table(sync, "item");
    sync.Write(2);
    row(sync, 1);
    row(sync, 2);
    sync.Write(1);
    table(sync, "item");
    sync.Write(1).Write(7);
    filtered.Write(256).Write(1);
    table(filtered, "item");
    filtered.Write(1).Write("tmplId").Write(1).Write(500).Write(1);
    row(filtered, 3);
    data.OnSyncData(sync);
    data.OnSyncDataByFilter(filtered);
    ASSERT_EQ(data.GetPlayerDataAmount("item"), 3)
        << "the messages must be valid before the test breaks them";
    plain.Write("text").Write(2.5).Write(int64_t{1} << 60).Write("");

    Run({sync.ToBytes(), filtered.ToBytes(), plain.ToBytes()}, std::string("ids\0\1\xff", 6),
        [&](std::string bytes) {
            std::string_view rest = bytes;
            TqrNetMsg message;
            try {
                while (TqrNetMsg::ExtractFirst(rest, message)) {
                    data.OnSyncData(message);  // reports what it refuses
                    message.Rewind();
                    data.OnSyncDataByFilter(message);
                    message.Rewind();
                    for (int i = 0; !message.AtEnd(); ++i)
                        i % 3 == 0   ? (void)message.ReadString()
                        : i % 3 == 1 ? (void)message.ReadCount()
                                     : (void)message.ReadNumber();
                }
            } catch (const NetMsgError&) {}
            EXPECT_LE(data.GetPlayerDataAmount("item"), 100000);
        });
    data._createSwap();
    data._doSwap();
}

TEST_F(Fuzz, TableLiteralsAreReadOrRefused) {
    std::vector<std::string> good{
        "return {a = 1, ['b c'] = {1, 2.5e3, -0x1F; true, false, nil}, [3] = 'x\\n\\065\\'', \"z\"}",
        "{[[long\ntext]], [==[ ]] ]==], -- words\n --[[ more\n words ]] {{{{}}}}}",
    };
    Run(good, "{}[]=,;'\"\\-.0e\n", [](std::string text) {
        try {
            script::Value value = script::ReadLiteral(text);
            EXPECT_NE(value.type(), script::Type::Function);
        } catch (const script::Error&) {}
    });
}

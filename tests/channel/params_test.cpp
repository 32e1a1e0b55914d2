// The functions that build and sign requests to a channel, tested without a server.
#include "app/models/channel/platparam.h"
#include "app/models/channel/signature.h"
#include "app/models/login/savedlogin.h"
#include "app/views/login/devcommands.h"
#include "base/files.h"
#include "native/valuetree.h"
#include "rules/tables/settings.h"
#include "support/game.h"

using script::Table;

namespace {
struct Params : Game {};
}  // namespace

TEST_F(Params, ValueTreesSurviveARoundTrip) {
    Table inner = Table::New({{"名", "甲&乙"}, {"half", 0.5}}),
          tree = Table::New({{"inner", inner}, {"flag", true}, {"n", 3}});
    TqrNetMsg message(1);
    WriteTree(message, tree);
    Table back = ReadTree(message).AsTable();
    EXPECT_EQ(back.Int("n"), 3);
    EXPECT_FALSE(back.Has("flag"));  // only numbers, texts and tables are transferred
    EXPECT_EQ(back.Sub("inner").Text("名"), "甲&乙");
    EXPECT_EQ(back.Sub("inner").Number("half"), 0.5);

    TqrNetMsg deep(1), tooMany(1);
    for (int i = 0; i < 100; ++i) deep.Write(3).Write(1).Write("k");
    EXPECT_THROW(ReadTree(deep), NetMsgError);
    tooMany.Write(3).Write(1 << 30).Write("k");
    EXPECT_THROW(ReadTree(tooMany), NetMsgError);
}

TEST_F(Params, ParameterMapsDefineTheRequest) {
    LoadSettings();
    Table logins = Setting("PLATFORM_LOGINPARAM").AsTable();
    Table kit = Table::New({{"bfuserid", "7"}, {"sign", "a b/c&d.-é"}, {"platform", 2}, {"openid", "o"}});
    EXPECT_EQ(EncodeFormBody(GetPlatParam(logins.Sub("brightfall"), {kit})),
              "bfuserid=7&sign=a+b%2Fc%26d.-%C3%A9");
    EXPECT_EQ(GetPlatParam(logins.Sub("yarrowin"), {kit}).Text("loginType"), "wx");
    kit.Set("platform", 3);
    EXPECT_EQ(GetPlatParam(logins.Sub("yarrowin"), {kit}).Text("loginType"), "none");

    // Numbered entries of a parameter map are evaluated last and may read the others' results. The first
    // source that has a value wins, even if the value is false.
    Table map = Table::New({{"a", "x"}, {1, Table::New({{"tag", "b"}, {"val", "a"}})}, {"none", "absent"}});
    Table result = GetPlatParam(map, {Table::New({{"x", false}}), Table::New({{"x", 1}, {"a", 5}})});
    EXPECT_EQ(result["a"], script::Value(false));
    EXPECT_EQ(result.Int("b"), 5);
    EXPECT_FALSE(result.Has("none"));
    EXPECT_EQ(EncodeFormBody(Table::New({{"v", "1&2=3 %"}})), "v=1%262=3 %");
    EXPECT_EQ(EncodeFormBody(Table::New({{"playerId", 1234567890123456}})), "playerId=1234567890123456");
}

TEST_F(Params, SignaturesAreThoseOfThePublishedExamples) {
    EXPECT_EQ(DoBase64_HMACSHA1("Jefe", "what do ya want for nothing?"), "7/zfauXrL6LSdBbV8YTfnCWafHk=");
}

TEST_F(Params, CommandsCanBeTypedAsAccounts) {
    std::string update = base::TheFiles().WritablePath() + "project.manifest";
    base::Files::WritePath(update, "{}");
    EXPECT_EQ(RunDevCommand("1001"), DevCommand::None);
    EXPECT_EQ(RunDevCommand("lanternfrogsy1"), DevCommand::None);
    EXPECT_EQ(RunDevCommand("LaN"), DevCommand::ServerBox);
    EXPECT_EQ(RunDevCommand("CLE"), DevCommand::Done);
    EXPECT_FALSE(base::Files::ReadPath(update));
    SetLoginParams({{"gameSvrGrp", base::KeyValue{"1", true}}});
    EXPECT_EQ(RunDevCommand("code:loginAt=http://127.0.0.1/x"), DevCommand::Done);
    EXPECT_EQ(GetLoginParam("SERVER_PLATFORM_URL_LOGIN"), "http://127.0.0.1/x");
    EXPECT_EQ(RunDevCommand("code:loginAt=nil"), DevCommand::Done);
    EXPECT_FALSE(ReadSavedLogin().contains("SERVER_PLATFORM_URL_LOGIN"));
    EXPECT_EQ(GetLoginParam("gameSvrGrp"), "1");
    EXPECT_EQ(RunDevCommand("code:"), DevCommand::Done);
}

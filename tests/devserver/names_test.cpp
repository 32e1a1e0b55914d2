// Everybody has a name of his own, from his first minute on.
#include "devserver/economy.h"
#include "devserver/steppedrealm.h"
#include "native/tags/people.h"
#include "native/tags/session.h"
#include "native/tags/tasks.h"

using namespace dev;

TEST_F(SteppedRealm, ANewLordHasANameToWhichAnswersGo) {
    constexpr int64_t toOne = 1, cityIsBack = 10002, afterIt = 10003;
    Server server;
    Lord &first = server.LordOf("new first"), &second = server.LordOf("new second");
    const std::string name = second.Must("player").Text("name");
    EXPECT_NE(name, first.Must("player").Text("name"));
    EXPECT_EQ(Ask(second, MSG_TAG::Mail_Write, 0, toOne, first.Must("player").Text("name"), "hello"), "");
    const std::string sender = first.All("mail").back()->Text("param");
    const auto answers = [&] {
        return second.All("mail", {{"param", first.Must("player").Text("name")}}).size();
    };
    EXPECT_EQ(Ask(first, MSG_TAG::Mail_Write, 0, toOne, sender, "hello"), "");
    EXPECT_EQ(answers(), 1u);

    second.Must("task").Set("tmplId", afterIt);
    EXPECT_EQ(Ask(second, MSG_TAG::Plot_Complete, cityIsBack), "");
    EXPECT_EQ(second.Must("player").Text("name"), unnamed) << "now his screen asks for one";
    EXPECT_EQ(Ask(second, MSG_TAG::Base_Name, "Anna", 0), "");
    EXPECT_EQ(Ask(first, MSG_TAG::Mail_Write, 0, toOne, sender, "hello"), "");
    EXPECT_EQ(answers(), 2u) << "also to a letter that he wrote before";
}

// Evaluates expressions as config tables do. As there, the manager or other object is called `it`.
//
//     ExpectAnswers("campaignmap.officemgr",
//                   {{"it:getSelfOffice().tmplId, it:SelfInApplyList()", "2 false"}});
#pragma once
#include <gtest/gtest.h>

#include "rules/managers.h"
#include "script/script.h"

// Returns all results of the expression list `returned`, separated by blanks.
inline std::string Answer(const script::ObjectPtr& object, const std::string& returned) {
    const script::Value it = object;
    std::string told;
    for (const script::Value& result : script::Evaluate("function(it) return " + returned + " end", returned)
                                           .AsFunction()
                                           .CallAll(script::Args(&it, 1)))
        told += (told.empty() ? "" : " ") + result.Text();
    return told;
}
inline std::string Answer(const std::string& manager, const std::string& returned) {
    return Answer(FindManager(manager).shared_from_this(), returned);
}

struct AnswerCase {
    const char *returned, *expected;
};
inline void ExpectAnswers(const script::ObjectPtr& object, std::initializer_list<AnswerCase> answers) {
    for (const auto& [returned, expected] : answers)
        EXPECT_EQ(Answer(object, returned), expected) << object->ScriptName() << ": " << returned;
}
inline void ExpectAnswers(const std::string& manager, std::initializer_list<AnswerCase> answers) {
    ExpectAnswers(FindManager(manager).shared_from_this(), answers);
}

// Texts that a lord has written: lines of the chat, words of an alliance.
#pragma once
#include <string>

#include "rules/records/record.h"

// As it stands, in no markup. The lords whom the server plays write texts of the tables, which each player reads in his own
// language: the server says so in the field's neighbour, "contentMarkup" beside "content".
std::string WrittenText(const Record& record, const std::string& field);

// Numbers, texts and nested tables in a message. Each value begins with its kind: 1 number, 2 text, 3 table
// (a count, then text keys, each with its value), 0 nothing.
#pragma once
#include "native/netmsg.h"
#include "script/value.h"

void WriteTree(TqrNetMsg& message, const script::Value& value);  // other types are written as nothing
script::Value ReadTree(const TqrNetMsg& message);  // throws NetMsgError

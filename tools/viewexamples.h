// How each view is opened to look at it: a line in tests/views/examples/<feature>.txt.
//
//     hero.uihero hero:1001
//     base.view.uialertlackofmoney @ 1
//     uireconnect -                       not opened by the test that opens every view
//
// Arguments: numbers, texts ("in quotes" when they hold blanks), true, nil; "@" is the scene (the parent that popups ask
// for); "{...}" a table; "hero:5" the record of that dataId, "hero:" the first one, "hero:*" a list of all; "()" a function that gives back what it
// gets, or 3; "home/building:101" a row of a config table.
#pragma once
#include <map>
#include <string>

#include "packages/mvc/viewargs.h"
#include "packages/mvc/viewbase.h"

std::multimap<std::string, std::string> ViewExamples();  // the text behind each name; of lines with the letters of $ONLY
std::string ViewExample(const std::string& name);         // whatever $ONLY says
ViewArgs ReadViewArguments(const std::string& text);
// Where it belongs: in the middle of the scene, unless it is as large as the screen or has taken a place by itself.
void AddToMiddle(engine::Node& scene, const ViewPtr& view);

// Writes a list's changes to the game's sources, from which the game is built, and takes over changes that
// others have made there.
#pragma once
#include "app/models/editor/templatelist.h"

// Prepares the list when the editor starts. A new list begins with the existing tables.
void BeginWithGame(TemplateList& list);

// Others may change the sources while the editor is open. Takes their changes, e.g. from a merge, into the
// list and reports them. Records that weren't changed here stay as they are in the sources. Returns false if
// nothing affects the next save.
bool TakeGameChanges(TemplateList& list);
// Writes the list's changes to the sources. `isOwn`: whether the editor itself has written a text.
void ChangeSources(TemplateList& list, const std::map<std::string, std::string>& files,
                   const std::function<bool(const std::string& file, const std::string& text)>& isOwn);
// For a table that contains data of another kind's records, when that data has changed: rewrites the table
// where it exists, if it has no other differences.
void RewriteTable(TemplateList& list, double id, const std::string& text,
                  const std::function<bool(const std::string& there)>& isFormer);
// Called after another editor has saved the list and changed the sources.
void ReadCommonAgain(TemplateList& list);

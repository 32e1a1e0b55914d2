// Writes a list's changes to the game's sources, from which the game is built, and takes over changes that
// others have made there.
#pragma once
#include "app/models/editor/templatelist.h"

// Prepares the list when the editor starts. A new list begins with the existing tables.
void TakeGameTablesAtStart(TemplateList& list);

// Takes changes that others have made in the sources while the editor is open, e.g. by a merge, into the list
// and reports them. Records that weren't changed here stay as they are in the sources. Returns false if
// nothing affects the next save.
bool MergeGameChanges(TemplateList& list);
// Writes the list's changes to the sources. `isOwn`: whether the editor itself has written a text.
void WriteTablesToSources(TemplateList& list, const std::map<std::string, std::string>& files,
                          const std::function<bool(const std::string& file, const std::string& text)>& isOwn);
// Writes a record's table again because it contains data of records of another kind, which have changed. Only
// does this if the table exists and `isFormer` returns true for its present text. Otherwise the table has
// other differences, which would be lost.
void RewriteTable(TemplateList& list, double id, const std::string& text,
                  const std::function<bool(const std::string& there)>& isFormer);
// Reads the checksums of the common records again after another editor has saved the list and changed the
// sources.
void RereadCommonChecksums(TemplateList& list);

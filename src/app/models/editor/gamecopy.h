// What becomes of a list in the game: tables among its sources, where the build takes them, and what it takes over from there.
#pragma once
#include "app/models/editor/templatelist.h"

// Makes the list ready for work when the editor starts. A new one begins with the tables that are there.
void BeginWithGame(TemplateList& list);

// Others work on the sources while the editor is open: what isn't changed here stays as it is there.
// What a merge has changed there meanwhile comes into the list, and is told. False: nothing that the next save would touch.
bool TakeGameChanges(TemplateList& list);
// `isOwn`: the editor has written that text itself.
void ChangeSources(TemplateList& list, const std::map<std::string, std::string>& files,
                   const std::function<bool(const std::string& file, const std::string& text)>& isOwn);
// What a table holds of another kind's records has changed: where it stands and has nothing else that differs, it is written anew.
void RewriteTable(TemplateList& list, double id, const std::string& text,
                  const std::function<bool(const std::string& there)>& isFormer);
// Another editor has saved the list, and changed the sources by it.
void ReadCommonAgain(TemplateList& list);

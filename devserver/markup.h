// Texts that each client reads in his own language: the Chinese source and what fills its places.
#pragma once
#include <string>
#include <vector>

namespace dev {

struct Filled {
    const char* place;  // "name" for {name}
    std::string value;
};
std::string Markup(const std::string& source, const std::vector<Filled>& places = {});

// Where players write, clients know such texts by their elements: those of lords whom the server plays have one, and what a player
// types has none.
class Lord;
std::string Marked(const std::string& text);
std::string Typed(Lord& lord, const std::string& text);

}  // namespace dev

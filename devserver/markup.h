// Texts that each client shows in its own language. They contain the Chinese source text and the values of its placeholders.
#pragma once
#include <string>
#include <vector>

namespace dev {

struct Filled {
    const char* place;  // "name" for the placeholder {name}
    std::string value;
};
std::string Markup(const std::string& source, const std::vector<Filled>& places = {});

// In chats and other places where players write, clients recognise the server's texts by their markup elements. Marked() adds one if the text has
// none. Typed() returns what a lord wrote: marked if the server plays the lord, otherwise without such elements.
class Lord;
std::string Marked(const std::string& text);
std::string Typed(Lord& lord, const std::string& text);

}  // namespace dev

// Texts that each client shows in its own language. They contain the Chinese source text and the
// values of its placeholders.
#pragma once
#include <string>
#include <vector>

namespace dev {

struct PlaceholderValue {
    std::string place;  // "name" for the placeholder {name}
    std::string value;
};
std::string Markup(const std::string& source, const std::vector<PlaceholderValue>& places = {});

// In chats and other places where players write, clients recognise the server's texts by their markup
// elements. MarkServerText() adds one if the text has none. SanitizeText() returns what a lord wrote: marked
// if the server plays the lord, otherwise without such elements.
class Lord;
std::string MarkServerText(const std::string& text);
std::string SanitizeText(Lord& lord, const std::string& text);

}  // namespace dev

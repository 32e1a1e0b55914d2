#include "base/markup.h"

namespace base {
namespace {

constexpr int maximumDepth = 64;  // elements below this depth become siblings

struct Entity {
    std::string_view name, text;
};
constexpr Entity entities[] = {{"amp;", "&"}, {"lt;", "<"}, {"gt;", ">"}, {"quot;", "\""}, {"nbsp;", " "}};

std::string DecodeEntities(std::string_view text) {
    std::string out;
    for (size_t i = 0; i < text.size(); ++i) {
        const Entity* found = nullptr;
        if (text[i] == '&')
            for (const Entity& entity : entities)
                if (text.substr(i + 1).starts_with(entity.name)) found = &entity;
        out += found ? found->text : text.substr(i, 1);
        if (found) i += found->name.size();
    }
    return out;
}

bool IsSpace(char c) { return c == ' ' || (c >= '\t' && c <= '\r'); }
bool IsNameCharacter(char c) { return std::isalnum(static_cast<unsigned char>(c)) || c == '_' || c == '-'; }

class Reader {
  public:
    explicit Reader(std::string_view text) : text_(text) {}

    MarkupNode Read() {
        std::vector<MarkupNode> open(1);  // from the root to the element being read
        auto close = [&] {
            MarkupNode node = std::move(open.back());
            open.pop_back();
            open.back().children.push_back(std::move(node));
        };
        while (at_ < text_.size()) {
            size_t start = at_;
            if (text_[at_] == '<' && ReadClosingTag()) {
                auto match = std::find_if(open.rbegin(), open.rend() - 1,
                                          [&](auto& node) { return node.name == name_; });
                if (match != open.rend() - 1)
                    for (auto count = match - open.rbegin() + 1; count > 0; --count) close();
            } else if (at_ = start; text_[at_] == '<' && ReadOpeningTag()) {
                bool single = single_ || name_ == "br" || open.size() > maximumDepth;
                open.push_back(std::move(element_));
                if (single) close();
            } else {
                at_ = std::min(text_.find('<', start + 1), text_.size());
                open.back().children.push_back(
                    {{}, DecodeEntities(text_.substr(start, at_ - start)), {}, {}});
            }
        }
        while (open.size() > 1) close();
        return std::move(open.front());
    }

  private:
    void SkipSpaces() {
        while (at_ < text_.size() && IsSpace(text_[at_])) ++at_;
    }
    bool ReadName() {
        size_t start = at_;
        while (at_ < text_.size() && IsNameCharacter(text_[at_])) ++at_;
        name_ = text_.substr(start, at_ - start);
        return at_ > start;
    }
    bool SkipIf(char c) {
        if (at_ >= text_.size() || text_[at_] != c) return false;
        ++at_;
        return true;
    }
    bool ReadClosingTag() {
        if (!text_.substr(at_).starts_with("</")) return false;
        at_ += 2;
        if (!ReadName()) return false;
        SkipSpaces();
        return SkipIf('>');
    }
    bool ReadOpeningTag() {
        ++at_;
        if (!ReadName()) return false;
        element_ = {name_, {}, {}, {}};
        while (true) {
            SkipSpaces();
            single_ = SkipIf('/');
            if (SkipIf('>')) {
                name_ = element_.name;
                return true;
            }
            if (!ReadName()) return false;
            std::string attribute = name_, value;
            SkipSpaces();
            if (SkipIf('=')) {
                SkipSpaces();
                char quote = at_ < text_.size() ? text_[at_] : '\0';
                size_t end = at_;
                if (quote == '"' || quote == '\'') {
                    end = text_.find(quote, ++at_);
                    if (end == std::string_view::npos) return false;
                } else {
                    while (end < text_.size() && !IsSpace(text_[end]) && text_[end] != '>' &&
                           !text_.substr(end).starts_with("/>"))
                        ++end;
                }
                value = DecodeEntities(text_.substr(at_, end - at_));
                at_ = end + (quote == '"' || quote == '\'');
            }
            element_.attributes[attribute] = value;
        }
    }

    std::string_view text_;
    size_t at_ = 0;
    std::string name_;
    MarkupNode element_;
    bool single_ = false;
};

}  // namespace

std::string_view MarkupNode::Attribute(std::string_view key, std::string_view fallback) const {
    auto found = attributes.find(key);
    return found == attributes.end() ? fallback : std::string_view(found->second);
}

MarkupNode ReadMarkup(std::string_view text) { return Reader(text).Read(); }

std::string EscapeMarkup(std::string_view text) {
    std::string out;
    for (char c : text) {
        if (c == '&')
            out += "&amp;";
        else if (c == '<')
            out += "&lt;";
        else if (c == '>')
            out += "&gt;";
        else
            out += c;
    }
    return out;
}

}  // namespace base

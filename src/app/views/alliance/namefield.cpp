#include "app/views/alliance/namefield.h"

#include "rules/tables/localization.h"

namespace {

std::string Trimmed(const std::string& text) {
    constexpr const char* blanks = " \t\r\n";
    size_t first = text.find_first_not_of(blanks);
    return first == std::string::npos ? "" : text.substr(first, text.find_last_not_of(blanks) + 1 - first);
}

}  // namespace

void NameField::Begin(Kind kind, const std::string& text, std::function<void(const std::string&)> typed) {
    constexpr int tinyLength = 3;
    if (kind == Name)
        rule_ = nameRule;
    else
        rule_ = {.nonAscii = false,
                 .more = [](int count) { return count == tinyLength ? "" : GetDesc("简称必须为3个字符"); }};
    typed_ = std::move(typed);
    editText->SetText(text);
    lbError->SetText("");
    imgResult->SetVisible(false);
    constexpr int wide = 2;  // a non-ASCII character counts as two, as in CheckInput
    editText->SetMaximumLength(kind == Name ? *nameRule.most : tinyLength, wide);
    editText->OnChange([this] { Tell(); });
    editText->OnReturn([this] { Check(); });
    editText->OnEnd([this] { Check(); });
}

void NameField::Tell() const {
    if (typed_) typed_(Text());
}

bool NameField::Check() {
    const std::string text = Trimmed(Text());
    if (text != Text()) editText->SetText(text);
    Tell();
    std::string error = CheckInput(Text(), rule_);
    Report(error);
    return error.empty();
}

void NameField::Report(const std::string& error) {
    lbError->SetText(error);
    imgResult->SetVisible(true);
    imgResult->SetPicture(error.empty() ? "common/gou.png" : "common/cha.png");
}

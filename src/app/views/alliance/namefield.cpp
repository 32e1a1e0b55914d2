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
    longest_ = kind == Name ? *nameRule.most : tinyLength;
    if (kind == Name)
        rule_ = nameRule;
    else
        rule_ = {.nonAscii = false,
                 .more = [](int count) { return count == tinyLength ? "" : GetDesc("简称必须为3个字符"); }};
    typed_ = std::move(typed);
    accepted_ = text;
    editText->SetText(text);
    lbError->SetText("");
    imgResult->SetVisible(false);
    editText->SetMaximumLength(longest_);
    editText->OnChange([this] {
        const std::string now = editText->GetText();
        if (CheckInput(now, {.symbols = true, .most = longest_}).empty())
            Accept(now);
        else
            editText->SetText(accepted_);
    });
    editText->OnReturn([this] { Check(); });
    editText->OnEnd([this] { Check(); });
}

void NameField::Accept(const std::string& text) {
    accepted_ = text;
    if (typed_) typed_(text);
}

bool NameField::Check() {
    const std::string text = Trimmed(Text());
    if (text != Text()) editText->SetText(text);
    Accept(text);
    std::string error = CheckInput(Text(), rule_);
    Report(error);
    return error.empty();
}

void NameField::Report(const std::string& error) {
    lbError->SetText(error);
    imgResult->SetVisible(true);
    imgResult->SetPicture(error.empty() ? "common/gou.png" : "common/cha.png");
}

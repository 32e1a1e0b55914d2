#include "app/controls/fillwords.h"

#include "rules/tables/localization.h"

engine::Text* FindText(const Scope& layout, const std::string& name) {
    const engine::NodePtr node = layout.BoundNode(name);
    const bool isRich = dynamic_cast<engine::RichText*>(node.get()) != nullptr;
    return isRich ? &layout.Part<engine::Text>(name) : dynamic_cast<engine::Text*>(node.get());
}

std::string FillWords(const std::string& words, const std::vector<script::Value>& values) {
    return words.empty() && values.size() == 1 ? values.front().Text()
                                               : localization.TranslateWithValues(words, values);
}

void SetLocalText(engine::RichText& text, const std::vector<script::Value>& values) {
    text.SetText(FillWords(text.Template(), values));
}

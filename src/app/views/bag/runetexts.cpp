#include "app/views/bag/runetexts.h"

#include "app/controls/fillwords.h"
#include "app/controls/rowplaces.h"
#include "app/controls/usedplaces.h"
#include "app/views/bag/equiptexts.h"
#include "config/equipment.h"
#include "record/goods.h"
#include "rules/economy/itemmanager.h"

std::vector<std::string> RuneTexts(int64_t runeItem) {
    const config::item item = Items().GetItemTemplate(runeItem);
    const config::rune rune = item ? Items().GetEquipSymbolExAttrTemplate(item.param()) : nullptr;
    return AttributeTexts(rune.attr(), FullAttributeText);
}

std::vector<std::string> InlaidRuneTexts(int64_t artifact) {
    std::vector<std::string> texts;
    for (const auto& rune : AllRecords<record::equipSymbol>({.equipId = artifact}))
        for (const std::string& text : RuneTexts(rune->tmplId())) texts.push_back(text);
    return texts;
}

std::vector<std::string> AttributeTexts(const ConfigTable<config::equipmentattribute>& attributes,
                                        std::string (*text)(const config::equipmentattribute&)) {
    std::vector<std::string> texts;
    for (const config::equipmentattribute& attribute : attributes.Rows()) texts.push_back(text(attribute));
    return texts;
}

void ShowLines(const Members<engine::RichText>& lines, const std::vector<std::string>& texts) {
    const TextStack stack(NodesOf(lines));
    ShowInPlaces(lines, texts,
                 [](engine::RichText& line, const std::string& text) { SetLocalString(line, text); });
    stack.Place();
}

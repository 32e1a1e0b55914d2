#include "app/controls/letters.h"

#include "base/utf8.h"
#include "engine/richtext.h"
#include "engine/text.h"

using namespace engine;

namespace {
struct Letters {
    std::vector<std::shared_ptr<Image>> all;  // those beyond the text's end are hidden
};
}  // namespace

void SetSpriteFrameStr(Node& node, const std::string& text, const LetterStyle& style) {
    if (auto* label = dynamic_cast<Text*>(&node)) return label->SetText(text);
    if (auto* label = dynamic_cast<RichText*>(&node)) return label->SetText(text);
    auto& letters = node.Attach<Letters>().all;
    const std::vector<char32_t> characters = base::Utf8Decode(text);
    while (letters.size() < characters.size()) {
        letters.push_back(New<Image>());
        node.AddChild(letters.back());
    }
    Size whole{characters.empty() ? 0 : style.spacing * static_cast<float>(characters.size() - 1), 0};
    for (size_t i = 0; i < letters.size(); ++i) {
        Image& letter = *letters[i];
        letter.SetVisible(i < characters.size());
        if (!letter.IsVisible()) continue;
        letter.SetPicture(
            ThePictures().Find(style.letters + std::to_string(uint32_t(characters[i])) + ".png"));
        if (!letter.GetPicture()) letter.SetSize({});
        whole = {whole.width + letter.GetSize().width, std::max(whole.height, letter.GetSize().height)};
    }
    float x = -whole.width * style.anchor.x;
    for (size_t i = 0; i < characters.size(); ++i) {
        const Size size = letters[i]->GetSize();
        letters[i]->SetPosition(x + size.width / 2, size.height / 2 - whole.height * style.anchor.y);
        x += size.width + style.spacing;
    }
}

void ForEachSpriteFrameSpr(Node& node, const std::function<void(Image&)>& function) {
    if (const auto* letters = node.Attached<Letters>())
        for (const auto& letter : std::vector(letters->all))
            if (letter->GetPicture()) function(*letter);
}

#include "engine/othertext.h"

#include "engine/standin.h"

namespace engine {
namespace {

void ReplaceNode(Node& former, const NodePtr& node) {
    node->SetName(former.StoredName());
    node->SetAnchor(former.Anchor());
    node->SetPosition(former.Position());
    node->SetScale(former.ScaleX(), former.ScaleY());
    node->SetVisible(former.IsVisible());
    node->SetOpacity(former.Opacity());
    node->SetCascadeOpacity(true);  // like all nodes of a layout
    former.ReplaceBy(node);
}

}  // namespace

std::shared_ptr<RichText> ReplaceWithRichText(Text& text) {
    auto rich = New<RichText>();
    rich->SetMaximumWidth(text.AreaWidth() > 0 ? text.AreaWidth() : text.WrapWidth());
    rich->SetAlign(static_cast<RichText::Align>(text.GetAlign()));
    rich->SetDefaults({.color = text.TextColor(), .font = text.FontName(), .fontSize = text.FontSize()});
    rich->SetTemplate(text.Template());
    if (text.GetText() != text.Template()) rich->SetText(text.GetText());
    ReplaceNode(text, rich);
    return rich;
}

std::shared_ptr<Text> ReplaceWithPlainText(RichText& text) {
    const RichElement& look = text.Defaults();
    auto plain = New<Text>("", look.fontSize, look.font);
    plain->SetTemplate(text.ScriptText());
    plain->SetTextColor(look.color);
    plain->SetAlign(static_cast<Text::Align>(text.GetAlign()));
    if (text.MaximumWidth() > 0 && text.GetSize().width == text.MaximumWidth())
        plain->SetArea({text.MaximumWidth(), 0});
    else
        plain->SetWrapWidth(text.MaximumWidth());
    ReplaceNode(text, plain);
    return plain;
}

NodePtr ReplaceTextKind(MakeNode wanted, Node* text) {
    if (!text || !text->Parent()) return nullptr;
    auto* plain = dynamic_cast<Text*>(text);
    auto* rich = dynamic_cast<RichText*>(text);
    if (!plain && !rich) return nullptr;
    const NodePtr kind = wanted();
    if (plain && dynamic_cast<RichText*>(kind.get())) return ReplaceWithRichText(*plain);
    return rich && dynamic_cast<Text*>(kind.get()) ? ReplaceWithPlainText(*rich) : nullptr;
}

}  // namespace engine

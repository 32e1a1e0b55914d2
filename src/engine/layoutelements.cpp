#include "engine/layoutelements.h"

#include "engine/button.h"
#include "engine/clipping.h"
#include "engine/editbox.h"
#include "engine/grid.h"
#include "engine/layoutattributes.h"
#include "engine/loadingbar.h"
#include "engine/particles.h"
#include "engine/radialprogress.h"
#include "engine/richtext.h"
#include "engine/skeleton.h"
#include "engine/tableview.h"

namespace engine {
namespace {

using Attributes = LayoutAttributes;

void ReadPicture(Attributes& a, Image& image) {
    // Also sets the size, until the attributes for it are read.
    if (std::string picture = a.Text("pic"); !picture.empty()) image.SetPicture(picture);
    if (auto slice = a.FindSlice("slice")) image.SetSlice(*slice);
    if (a.ChoiceIndex("blend", {"normal", "add"}) == 1) image.SetBlend(Blend::Add);
}

void ReadPanel(Attributes& a, Panel& panel) {
    ReadPicture(a, panel);
    if (auto color = a.FindColor("color")) panel.SetBackColor(*color);
}

// Titles, names and numbers are bold. Sentences (texts that wrap) and secondary texts
// (colour "mist") are not.
void ReadTextLook(Attributes& a, Text& text) {
    bool isBold = !a.Find("wrap") && a.Text("color") != "mist";
    text.SetFontSize(a.WholeNumber("size", 20));
    text.SetFont(a.Text("font", isBold ? boldFont : ""));
    if (auto color = a.FindColor("color")) text.SetTextColor(*color);
    if (auto color = a.FindColor("outline")) text.SetOutline(*color, a.WholeNumber("outlineWidth", 1));
    text.SetLetterSpacing(a.Number("spacing", 0));
}

NodePtr MakeText(Attributes& a) {
    auto text = New<Text>();
    ReadTextLook(a, *text);
    text->SetAlign(static_cast<Text::Align>(a.ChoiceIndex("align", {"left", "center", "right"})));
    text->SetVerticalAlign(
        static_cast<Text::VerticalAlign>(a.ChoiceIndex("valign", {"top", "center", "bottom"})));
    text->SetWrapWidth(a.Number("wrap", 0));
    auto width = a.FindLength("w"), height = a.FindLength("h");
    Size area{width ? width->units : 0, height ? height->units : 0};
    if (area.width > 0 || area.height > 0) text->SetArea(area, a.Flag("shrink", false));
    text->SetTemplate(a.TranslatedContent());
    return text;
}

NodePtr MakeRich(Attributes& a) {
    auto text = New<RichText>();
    text->SetMaximumWidth(a.Number("wrap", 0));
    text->SetAlign(static_cast<RichText::Align>(a.ChoiceIndex("align", {"left", "center", "right"})));
    text->SetLineSpacing(a.Number("lineGap", 0));
    text->SetDefaults({.color = a.FindColor("color").value_or(Color{}),
                       .font = a.Text("font"),
                       .fontSize = a.WholeNumber("size", 20)});
    text->SetTemplate(a.TranslatedContent());
    return text;
}

NodePtr MakeButton(Attributes& a) {
    auto button = New<Button>();
    ReadPicture(a, *button);
    // The style also applies to a title that code sets later.
    auto color = a.FindColor("titleColor"), outline = a.FindColor("titleOutline");
    int size = a.WholeNumber("titleSize", 24);
    if (std::string title = a.TranslatedText("title"); !title.empty() || color || outline || size != 24) {
        Text& text = button->TitleText();
        text.SetFontSize(size);
        if (color) text.SetTextColor(*color);
        if (outline) text.SetOutline(*outline, 1);
        button->SetTitle(title);
    }
    button->SetTouchEnabled(true);
    button->SetBright(a.Flag("bright", true));
    return button;
}

NodePtr MakeCheckBox(Attributes& a) {
    auto box = New<CheckBox>();
    box->SetPictures(a.Text("off"), a.Text("on"));
    box->SetSelected(a.Flag("selected", false));
    return box;
}

NodePtr MakeBar(Attributes& a) {
    auto bar = New<LoadingBar>();
    ReadPicture(a, *bar);
    bar->SetPercent(a.Number("percent", 100));
    bar->SetFillsFromRight(a.ChoiceIndex("from", {"left", "right"}) == 1);
    return bar;
}

NodePtr MakeRadial(Attributes& a) {
    auto progress = New<RadialProgress>();
    ReadPicture(a, *progress);
    progress->SetPercentage(a.Number("percent", 100));
    return progress;
}

NodePtr MakeSlider(Attributes& a) {
    auto slider = New<Slider>();
    ReadPicture(a, *slider);
    slider->SetKnob(a.Text("knob"));
    if (std::string fill = a.Text("fill"); !fill.empty())
        slider->SetFill(fill, a.FindSlice("fillSlice").value_or(Slice()));
    slider->SetPercent(a.Number("percent", 0));
    return slider;
}

NodePtr MakeField(Attributes& a) {
    auto field = New<EditBox>();
    ReadPanel(a, *field);
    field->SetFontSize(a.WholeNumber("size", 24));
    field->SetPlaceholder(a.TranslatedText("placeholder"));
    if (auto color = a.FindColor("textColor")) field->SetTextColor(*color);
    if (auto color = a.FindColor("placeholderColor")) field->SetPlaceholderColor(*color);
    field->SetMaximumLength(a.WholeNumber("maximum", 0));
    field->SetPassword(a.Flag("password", false));
    field->SetNumbersOnly(a.Flag("numbers", false));
    field->SetWraps(a.Flag("wraps", false));
    return field;
}

template <class T>
NodePtr MakeScroll(Attributes& a) {
    auto scroll = New<T>();
    ReadPanel(a, *scroll);
    scroll->SetDirection(
        static_cast<ScrollView::Direction>(a.ChoiceIndex("dir", {"vertical", "horizontal", "both"})));
    scroll->SetBounce(a.Flag("bounce", true));
    return scroll;
}

NodePtr MakePanel(Attributes& a) {
    auto panel = New<Panel>();
    ReadPanel(a, *panel);
    panel->SetClipping(a.Flag("clip", false));
    return panel;
}

// Creates a Row, a Column or a Grid.
NodePtr MakeGrid(Attributes& a) {
    auto grid = New<Grid>();
    ReadPanel(a, *grid);
    bool isRow = a.Kind() == "Row", isColumn = a.Kind() == "Column";
    int columns = isRow ? 0 : isColumn ? 1 : a.WholeNumber("columns", 0);
    if (!isRow && columns < 1) a.Warn("a grid needs its number of columns");
    grid->SetColumns(isRow ? 0 : std::max(1, columns));
    auto gap = a.Numbers("gap");
    grid->SetGap(gap.empty() ? Vec2{} : Vec2{gap[0], gap.back()});
    grid->SetPadding(a.FindSlice("padding").value_or(Slice()));
    constexpr float share[] = {0.5f, 0, 1};
    grid->SetAlign({share[a.ChoiceIndex("align", {"center", "left", "right"})],
                    share[a.ChoiceIndex("valign", {"center", "bottom", "top"})]});
    return grid;
}

NodePtr MakeClip(Attributes& a) {
    auto stencil = New<Image>(a.Text("stencil"));
    auto clip = New<ClippingNode>(stencil);
    clip->SetSize(stencil->GetSize());
    stencil->SetPosition(stencil->GetSize().width / 2, stencil->GetSize().height / 2);
    return clip;
}

NodePtr MakeSkeleton(Attributes& a) {
    auto skeleton = New<Skeleton>(a.Text("file"));
    if (auto animation = a.Find("play")) skeleton->Play(*animation, a.Flag("loop", true));
    return skeleton;
}

NodePtr MakeImage(Attributes& a) {
    auto image = New<Image>();
    ReadPicture(a, *image);
    return image;
}

}  // namespace

NodePtr MakeLayoutElement(LayoutAttributes& attributes) {
    static const std::map<std::string_view, NodePtr (*)(Attributes&)> kinds{
        {"Node", [](Attributes&) -> NodePtr { return New<Node>(); }},
        {"Image", MakeImage},
        {"Panel", MakePanel},
        {"Row", MakeGrid},
        {"Column", MakeGrid},
        {"Grid", MakeGrid},
        {"Clip", MakeClip},
        {"Text", MakeText},
        {"Rich", MakeRich},
        {"Button", MakeButton},
        {"CheckBox", MakeCheckBox},
        {"Bar", MakeBar},
        {"Radial", MakeRadial},
        {"Slider", MakeSlider},
        {"Field", MakeField},
        {"Scroll", MakeScroll<ScrollView>},
        {"Table", MakeScroll<TableView>},
        {"Skeleton", MakeSkeleton},
        {"Particles", [](Attributes& a) -> NodePtr { return New<Particles>(a.Text("file")); }},
    };
    auto kind = kinds.find(attributes.Kind());
    return kind == kinds.end() ? nullptr : kind->second(attributes);
}

}  // namespace engine

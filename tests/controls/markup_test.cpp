#include "app/controls/markup.h"

#include <gtest/gtest.h>

#include "app/controls/rowplaces.h"
#include "script/value.h"

TEST(ApplyDesc, PutsNumbersIntoTexts) {
    EXPECT_EQ(ApplyDesc("a${2#(1+lv)*6}b${300}c${1#0.6+(lv-1)*0.6}", {{"lv", 3}}), "a24b300c1.8");
    EXPECT_EQ(ApplyDesc("plain"), "plain");
    for (const char* wrong : {"a${1+", "a${1+}", "a${1+b}"}) {
        EXPECT_THROW(CalculateDesc(wrong, {}), script::Error);
        EXPECT_EQ(ApplyDesc(wrong), wrong) << "a text with a broken formula is shown as it is";
    }
}

TEST(Texts, AreCutAndMeasuredByCharacters) {
    EXPECT_EQ(CheckLongString("一二三四五", 4), "一二三…");
    EXPECT_EQ(CheckLongString("一二三四", 4), "一二三四");
    EXPECT_EQ(CheckLongString("一二", 1, ""), "一");
    EXPECT_EQ(CheckLongString("แอสตัน", 1, ""), "แอ");
    EXPECT_EQ(GetStringLen("ab盾").characters * 10 + GetStringLen("ab盾").width, 34);
}

TEST(Faces, CodesInPlainTextBecomePictures) {
    EXPECT_EQ(ParseFace("a[1]b"), "a<image src=\"res/icon/face/1.png\"/>b");
    const std::string others = "[STR] a[../../x]b[\" height=\"900]c[42][0][1";
    EXPECT_EQ(ParseFace(others), others);
    EXPECT_EQ(
        PlayerTextToMarkup("<font color='#ff0000'>[2]"),
        "&lt;font color='#ff0000'&gt;<font color='#ffffff'><image src=\"res/icon/face/2.png\"/></font>");
}

TEST(CenterWithParent, PlacesVisibleNodesSideBySide) {
    using engine::New;
    auto parent = New<engine::Node>();
    parent->SetSize({200, 50});
    std::vector<engine::Node*> nodes;
    for (float width : {40.f, 60.f, 10.f, 20.f}) {
        auto node = New<engine::Node>();
        node->SetSize({width, 10});
        parent->AddChild(node);
        nodes.push_back(node.get());
    }
    nodes[2]->SetVisible(false);
    CenterWithParent(nodes);
    EXPECT_EQ(nodes[0]->Box().x, 40);
    EXPECT_EQ(nodes[1]->Box().x, 80);
    EXPECT_EQ(nodes[3]->Box().x, 140);
}

TEST(GetAnimationDirection, NamesEightSectors) {
    std::string names;
    for (engine::Vec2 way :
         {engine::Vec2{1, 0}, {1, 1}, {0, 5}, {-1, 1}, {-1, 0}, {-2, -2}, {0, -1}, {1, -1}, {0, 0}})
        names += std::string(GetAnimationDirection(way)) + " ";
    EXPECT_EQ(names, "Right RightUp Up LeftUp Left LeftDown Down RightDown LeftUp ");
}

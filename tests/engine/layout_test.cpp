#include "engine/layout.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "base/files.h"
#include "engine/button.h"
#include "engine/engine.h"
#include "engine/scene.h"
#include "engine/timeline.h"

using namespace engine;

namespace {

struct Layouts : testing::Test {
    std::string folder = std::filesystem::temp_directory_path() / "layout_test";
    void SetUp() override { base::TheFiles().AddSearchPath(folder); }
    void TearDown() override {
        base::Files::RemovePath(folder);
        base::TheFiles().Purge();
        ForgetLayouts();
        TheLayoutHooks() = {};
    }
    void Write(const std::string& name, const std::string& text) { base::Files::WritePath(folder + "/ui/" + name + ".xml", text); }
    std::string ErrorOf(const std::string& text) {
        Write("bad", text);
        ForgetLayouts();
        try {
            LoadLayout("ui/bad.csb");
        } catch (const std::exception& error) {
            return error.what();
        }
        return "no error";
    }
};

}  // namespace

TEST_F(Layouts, BuildATreeFromSeveralFiles) {
    Write("panel", R"(<Panel w="400" h="300"><Text name="title" text="标题" top="10"/></Panel>)");
    Write("dialog", R"(<Use file="ui/panel.csb" name="dialog">
  <Button name="#btGet" title="领取" w="180" h="56" bottom="30"/>
  <Text name="#lbDesc@richText" size="20" cy="90"><![CDATA[<b>甲</b>]]></Text>
  <Panel name="half" left="0" right="50%" top="0" bottom="0" property="cellW=120"/>
</Use>)");
    TheLayoutHooks().text = [](const std::string& text) { return text == "领取" ? "Take" : text; };
    NodePtr root = LoadLayout("ui/dialog.csb");
    EXPECT_EQ(root->StoredName(), "dialog");
    auto button = root->Find<Button>("#btGet");
    EXPECT_EQ(button->GetTitle(), "Take");
    EXPECT_EQ(button->Box(), (Rect{110, 30, 180, 56}));
    EXPECT_EQ(root->Find<Text>("#lbDesc@richText")->GetText(), "<b>甲</b>");
    EXPECT_FLOAT_EQ(root->Find("title")->Box().Top(), 290);
    root->SetSize({600, 300});
    EXPECT_EQ(root->Find("half")->Box(), (Rect{0, 0, 300, 300}));
    EXPECT_EQ(root->Find("half")->Property(), "cellW=120");
}

TEST_F(Layouts, ErrorsNameFileAndLine) {
    EXPECT_EQ(ErrorOf("<Node>\n  <Txt/>\n</Node>"), "ui/bad.csb:2: <Txt>: there is no such element");
    EXPECT_EQ(ErrorOf("<Node>\n\n  <Text siz='3'/>\n</Node>"), "ui/bad.csb:3: <Text>: there is no attribute siz here");
    EXPECT_EQ(ErrorOf("<Node w='wide'/>"), "ui/bad.csb:1: <Node>: w=\"wide\" is no length");
    EXPECT_TRUE(ErrorOf("<Node>\n<Text></Node>").starts_with("ui/bad.csb:2: "));
    EXPECT_NE(ErrorOf("<Use file='ui/bad.csb'/>").find("in a circle"), std::string::npos);
    EXPECT_NE(ErrorOf("<Use file='ui/none.csb'/>").find("there is no layout ui/none.csb"), std::string::npos);
}

TEST_F(Layouts, AnimationsMoveNodesAndTellEvents) {
    Write("move", R"(<Node w="100" h="100">
  <Panel name="#box" w="10" h="10" x="20" y="20"/>
  <Animation name="open" frames="30">
    <Key node="box" frame="0" x="0" opacity="0"/> <Key node="box" frame="30" x="60" opacity="255"/>
    <Event frame="15" name="half"/>
  </Animation>
  <Animation name="spin" first="40" frames="10"><Key node="box" frame="0" rotation="0"/><Key node="box" frame="10" rotation="90"/></Animation>
</Node>)");
    auto scene = New<Scene>();
    TheEngine().RunScene(scene);
    NodePtr root = LoadLayout("ui/move.csb");
    scene->AddChild(root);
    Timeline* timeline = Timeline::Of(*root);
    std::string log;
    timeline->OnEvent([&](const std::string& name) { log += name + " "; });
    timeline->Play("open", false, [&] { log += "ended "; });
    TheEngine().Step(0.25);
    NodePtr box = root->Find("#box");
    EXPECT_FLOAT_EQ(box->Position().x, 50);
    EXPECT_EQ(log, "half ");
    TheEngine().Step(0.25);
    EXPECT_EQ(std::exchange(log, ""), "half ended ");
    EXPECT_EQ(box->Opacity(), 255);
    timeline->Play("none", false, [&] { log += "none"; });
    TheEngine().Step(0);
    EXPECT_EQ(log, "none");
    timeline->Play("spin", true);
    TheEngine().Step(2);
    EXPECT_TRUE(timeline->IsPlaying());
}

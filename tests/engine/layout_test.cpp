#include "engine/layout.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "base/files.h"
#include "base/log.h"
#include "engine/button.h"
#include "engine/engine.h"
#include "engine/scene.h"
#include "engine/scrollview.h"
#include "engine/timeline.h"

using namespace engine;

namespace {

struct Layouts : testing::Test {
    std::string folder = std::filesystem::temp_directory_path() / "layout_test";
    void SetUp() override { base::TheFiles().AddSearchPath(folder); }
    void TearDown() override {
        base::Files::RemovePath(folder);
        base::TheFiles().ForgetFoundPaths();
        ForgetLayouts();
        TheLayoutHooks() = {};
    }
    void Write(const std::string& name, const std::string& text) {
        base::Files::WritePath(folder + "/ui/" + name + ".xml", text);
    }
    std::string ErrorOf(const std::string& text) {
        Write("bad", text);
        ForgetLayouts();
        const size_t known = base::ReportedFlaws().size();
        EXPECT_TRUE(LoadLayout("ui/bad.csb"));
        return base::ReportedFlaws().size() > known ? base::ReportedFlaws()[known] : "no error";
    }
};

}  // namespace

TEST_F(Layouts, APackedLayoutBesideItsSourceIsReported) {
    Write("packed", "<Text name=\"title\"/>");
    base::Files::WritePath(folder + "/ui/packed.csb", std::string("\x14\0\0\0<", 5));
    const size_t known = base::ReportedFlaws().size();
    EXPECT_TRUE(LoadLayout("ui/packed.csb")->Find("title"));
    ASSERT_EQ(base::ReportedFlaws().size(), known + 1);
    EXPECT_NE(base::ReportedFlaws()[known].find("packed.csb"), std::string::npos);
}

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
    Write("other", "<Use file='ui/dialog.csb'/>");
    EXPECT_TRUE(LoadLayout("ui/other.csb")->Find("#btGet"))
        << "parts are found in a layout that begins with another one";
}

TEST_F(Layouts, ALanguageMayHaveItsOwnLayouts) {
    Write("own", "<Node><Node name=\"chinese\"/></Node>");
    Write("own_en", "<Node><Node name=\"english\"/></Node>");
    Write("shared", "<Node><Node name=\"chinese\"/></Node>");
    base::TheFiles().SetVariants({{"ui/own.csb", "ui/own_en.csb"}, {"ui/shared.csb", "ui/shared_en.csb"}});
    EXPECT_TRUE(LoadLayout("ui/own.csb")->Find("english"));
    EXPECT_TRUE(LoadLayout("ui/shared.csb")->Find("chinese"));
    base::TheFiles().SetVariants({});
}

TEST_F(Layouts, SharedLayoutsTakeAttributesAndChildren) {
    Write("common/box", R"(<Panel w="200" h="100" left="5">
  <Text if="{title}" name="title" text="{title}!"/>
  <Text name="note" text="{note:none} {1}"/>
  <Panel name="hold" w="{room:50}" h="50"><Node slot="true" name="slot" w="10" h="10"/></Panel>
</Panel>)");
    Write("common/wide", R"(<Box w="300" title="wide"/>)");
    Write(
        "use",
        R"(<Node w="500" h="100"><Wide name="a" cx="0" room="80"><Node name="child"/></Wide><Box name="b"/></Node>)");
    NodePtr root = LoadLayout("ui/use.csb"), a = root->Find("a"), b = root->Find("b");
    EXPECT_EQ(a->Box(), (Rect{100, 0, 300, 100}));
    EXPECT_EQ(a->Find<Text>("title")->GetText(), "wide!");
    EXPECT_EQ(a->Find("hold")->GetSize().width, 80);
    EXPECT_EQ(a->Find("child")->Parent()->Name(), "slot");
    EXPECT_EQ(b->Box(), (Rect{5, 0, 200, 100}));
    EXPECT_FALSE(b->Find("title"));
    EXPECT_EQ(b->Find<Text>("note")->GetText(), "none {1}");
    EXPECT_NE(ErrorOf("<Box titel='x'/>").find("there is no attribute titel here"), std::string::npos);
}

TEST_F(Layouts, PicturesAreFoundInSharedLayoutsToo) {
    Write("common/icon", R"(<Image pic="icon/{kind}.png"/>)");
    Write("icons",
          R"(<Node><Icon kind="gold"/><Icon if="" kind="wood"/><Slider knob="art/knob.png"/></Node>)");
    // The second icon is left out because of its empty condition.
    EXPECT_EQ(LayoutPictures("ui/icons.csb"), (std::vector<std::string>{"art/knob.png", "icon/gold.png"}));
}

TEST_F(Layouts, RowsGrowWithTheirChildren) {
    Write(
        "row",
        R"(<Node w="400" h="100"><Row name="row" gap="10"><Node name="n_*" w="40" h="20" repeat="3"/><Node name="tall" w="10" h="60"/></Row></Node>)");
    NodePtr root = LoadLayout("ui/row.csb"), row = root->Find("row");
    EXPECT_EQ(row->Box(), (Rect{120, 20, 160, 60}));
    row->Find("n_2")->SetVisible(false);
    row->Find("n_1")->SetSize({80, 20});
    EXPECT_EQ(row->Box(), (Rect{125, 20, 150, 60}));
    EXPECT_EQ(row->Find("n_3")->Box(), (Rect{90, 20, 40, 20}));

    Write("column", R"(<Column><Node w="90" h="20"/><Node name="line" left="0" right="0" h="2"/></Column>)");
    const NodePtr column = LoadLayout("ui/column.csb");
    EXPECT_EQ(column->GetSize(), (Size{90, 22}));
    EXPECT_EQ(column->Find("line")->Box(), (Rect{0, 0, 90, 2}));
}

TEST_F(Layouts, AScrollAreaIsAsLongAsItsContent) {
    Write(
        "scroll",
        R"(<Scroll w="100" h="100"><Column name="list"><Text name="t" left="0" w="100" text="a"/><Node w="50" h="80" repeat="2"/></Column></Scroll>)");
    auto scroll = std::static_pointer_cast<ScrollView>(LoadLayout("ui/scroll.csb"));
    float line = scroll->Find("t")->GetSize().height;
    EXPECT_EQ(scroll->InnerSize().height, 160 + line);
    scroll->Find<Text>("t")->SetText("a\nb");
    EXPECT_EQ(scroll->InnerSize().height, 160 + 2 * line);
    EXPECT_EQ(scroll->Offset(), scroll->MinimumOffset());
}

TEST_F(Layouts, ABackgroundGrowsToCoverTheScreen) {
    Write("ground", R"(<Node w="1520" h="852" grows="true"/>)");
    TheEngine().SetScreenSize({1136, 640});
    const NodePtr ground = LoadLayout("ui/ground.csb");
    EXPECT_EQ(ground->ScaleY(), 1);
    TheEngine().SetScreenSize({2176, 1812});  // the phone is unfolded
    EXPECT_FLOAT_EQ(ground->ScaleY() * 852, TheEngine().VisibleSize().height);
    TheEngine().SetScreenSize({1136, 640});
}

TEST_F(Layouts, ErrorsNameFileAndLine) {
    EXPECT_EQ(ErrorOf("<Node>\n  <Txt/>\n</Node>"), "ui/bad.csb:2: <Txt>: there is no such element");
    EXPECT_EQ(ErrorOf("<Node>\n\n  <Text siz='3'/>\n</Node>"),
              "ui/bad.csb:3: <Text>: there is no attribute siz here");
    EXPECT_EQ(ErrorOf("<Node w='wide'/>"), "ui/bad.csb:1: <Node>: w=\"wide\" isn't a length");
    EXPECT_TRUE(ErrorOf("<Node>\n<Text></Node>").starts_with("ui/bad.csb:2: "));
    EXPECT_NE(ErrorOf("<Use file='ui/bad.csb'/>").find("in a circle"), std::string::npos);
    EXPECT_NE(ErrorOf("<Use file='ui/none.csb'/>").find("there is no layout ui/none.csb"), std::string::npos);

    Write("most", "<Node w='200' h='high'> <Txt/> <Node name='a' w='50%-x' tint='grey'/> <Grid/> </Node>");
    const NodePtr most = LoadLayout("ui/most.csb");
    EXPECT_EQ(most->GetSize(), (Size{200, 0}));
    EXPECT_EQ(most->Children().size(), 2u) << "the valid elements are built";
    EXPECT_EQ(ErrorOf("<Node><Node repeat='1000000000'><Node repeat='1000000000'/></Node></Node>"),
              "ui/bad.csb has more than 20000 parts");
    EXPECT_EQ(ErrorOf("<Node x='nan'/>"), "ui/bad.csb:1: <Node>: x=\"nan\" isn't a number");
}

TEST_F(Layouts, AnimationsMoveNodesAndReportEvents) {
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
    Timeline* timeline = &Timeline::Of(*root);
    std::string log;
    const auto tell = [&](const char* name) { return [&log, name] { log += name; }; };
    timeline->PlayWithEvents("open", {{"half", tell("half ")}, {"none", tell("ended ")}});
    TheEngine().Step(0.25);
    NodePtr box = root->Find("#box");
    EXPECT_FLOAT_EQ(box->Position().x, 50);
    EXPECT_EQ(log, "half ");
    TheEngine().Step(0.25);
    EXPECT_EQ(std::exchange(log, ""), "half ended ");
    EXPECT_EQ(box->Opacity(), 255);
    timeline->Play("none", false, [&] { log += "none"; });
    TheEngine().Step(0);
    EXPECT_EQ(std::exchange(log, ""), "none");
    timeline->PlayWithEvents("open", {{"", tell("any ")}, {"half", tell("half ")}});
    TheEngine().Step(0.5);
    EXPECT_EQ(std::exchange(log, ""), "any half ");
    timeline->PlayWithEvents("none", {{"half", tell("half ")}});
    TheEngine().Step(0);
    EXPECT_EQ(log, "half ");
    Timeline::Of(*box).PlayWithEvents("open", {{"half", tell("no animations")}});
    TheEngine().Step(0);
    EXPECT_EQ(log, "half no animations");
    timeline->Play("spin", true);
    TheEngine().Step(2);
    EXPECT_TRUE(timeline->IsPlaying());
}

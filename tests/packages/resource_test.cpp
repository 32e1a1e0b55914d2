#include "packages/resource/resource.h"

#include <gtest/gtest.h>

#include "base/log.h"
#include "engine/node.h"
#include "packages/mvc/viewbase.h"
#include "packages/mvc/viewresource.h"

namespace {

// Completes a load only when the test says so, and logs what was loaded and released.
struct LoggingAnalyzer : ResAnalyzer {
    std::string log;
    std::vector<std::function<void()>> waiting;
    bool atOnce = false;
    void loadItem(const ResItem& item) override { log += "+" + item.url; }
    void loadItemAsync(const ResItem& item, Kept<void()> loaded) override {
        log += "+" + item.url;
        if (atOnce)
            loaded();
        else
            waiting.push_back(loaded);
    }
    void unloadRes(const ResItem& item) override { log += "-" + item.url; }
    void CompleteOne() {
        auto loaded = waiting.front();
        waiting.erase(waiting.begin());
        loaded();
    }
};

struct Resources : testing::Test {
    // Returns the tests' analyzer for images. The resource manager keeps the first analyzer that is
    // registered for a type, so this one replaces the game's own.
    static LoggingAnalyzer& Images() {
        static auto images = std::make_shared<LoggingAnalyzer>();
        return *images;
    }
    void SetUp() override {
        RES.loader = {};
        RES.loader.setAnalyzer(RES_TYPE::IMAGE, std::shared_ptr<LoggingAnalyzer>(&Images(), [](void*) {}));
        Images() = {};
    }
    std::string TakeLog() { return std::exchange(Images().log, ""); }
};

const ViewClass inner{"test.inner", {.require = {"x.png", "y.png"}}, nullptr};
const ViewClass outer{"test.outer",
                      {.require = {"app.views.test.inner#view", "cloud.png"},
                       .requireMore = +[] { return std::vector<std::string>{"area.png"}; }},
                      nullptr};

}  // namespace

TEST_F(Resources, AreReleasedWithTheLastReferenceOfTheirFile) {
    RES.config.createCustomItem("a", "image", "a.png");
    RES.config.createCustomItem("b", "image", "a.png");
    RES.loadRes("a");
    RES.loadRes("b");
    RES.unloadRes("a");
    EXPECT_EQ(TakeLog(), "+a.png+a.png");
    RES.unloadRes("a.png");  // the file's path works like a resource name
    RES.unloadRes("a.png");
    EXPECT_EQ(TakeLog(), "-a.png");
    EXPECT_THROW(RES.loadRes("unknown"), std::runtime_error);
}

TEST_F(Resources, GroupsAreReadFromTextAndCompleteOnce) {
    RES.config.parseConfig(R"({"resources": [{"name": "r1", "type": "image", "url": "1.png"},
        {"name": "r2", "type": "image", "url": "2.png"}, {"name": "r3", "type": "odd", "url": "3"}],
        "groups": [{"name": "pair", "keys": "r1,r2,r2,r9"}]})");
    EXPECT_FALSE(RES.config.createGroup("pair", {"r3"}));
    EXPECT_TRUE(RES.config.createGroup("all", {"r2", "pair", "r3"}));
    std::string calls;
    RES.loadGroupProgress(
        "all", [&](int done, int total) { calls += base::Format("%d/%d ", done, total); },
        [&](const std::string& name) { calls += name; });
    EXPECT_EQ(calls, "0/3 ");  // a resource without an analyzer doesn't block the others
    Images().CompleteOne();
    Images().CompleteOne();
    EXPECT_EQ(calls, "0/3 1/3 2/3 all");
    RES.unloadRes("all");
    EXPECT_EQ(TakeLog(), "+2.png+1.png-2.png-1.png");
    EXPECT_THROW(RES.config.parseConfig("{"), std::runtime_error);
}

TEST_F(Resources, TagsAreLoadedOneByOneAndShared) {
    engine::NodePtr first = engine::New<engine::Node>(), second = engine::New<engine::Node>();
    std::string calls;
    auto load = [&](engine::Node& owner, const std::vector<std::string>& tags, const char* name) {
        ViewResLoader.LoadViewRes(owner, tags, nullptr, [&calls, name] { calls += name; });
    };
    load(*first, {"a.png", "b.png", "a.png", "snow.particle"}, "first ");
    load(*second, {"a.png"}, "second ");
    EXPECT_EQ(TakeLog(), "+a.png+a.png");
    while (!Images().waiting.empty()) Images().CompleteOne();
    EXPECT_EQ(calls, "second first ");
    EXPECT_EQ(RES.loader.RefCount("a.png"), 1);
    load(*first, {"b.png", "a.png"}, "again ");
    EXPECT_EQ(calls, "second first again ");
    TakeLog();
    first->Cleanup();
    EXPECT_EQ(TakeLog(), "-b.png");
    second->Cleanup();
    EXPECT_EQ(TakeLog(), "-a.png");
}

TEST_F(Resources, ResourcesThatCantBeLoadedDelayNoScene) {
    engine::NodePtr owner = engine::New<engine::Node>();
    int done = 0;
    ViewResLoader.LoadViewRes(*owner, {"ui/ground", "a.png", "b.webp"}, nullptr, [&] { ++done; });
    EXPECT_EQ(TakeLog(), "+a.png");
    Images().CompleteOne();
    EXPECT_EQ(done, 1);
    ViewResLoader.LoadViewRes(*owner, {"ui/ground"}, nullptr, [&] { ++done; });
    EXPECT_EQ(done, 2);
    owner->Cleanup();
}

TEST_F(Resources, ACancelledLoadEndsAfterTheCurrentFile) {
    engine::NodePtr owner = engine::New<engine::Node>();
    bool done = false;
    ViewResLoader.LoadViewRes(*owner, {"a.png", "b.png"}, nullptr, [&] { done = true; });
    owner->Cleanup();
    EXPECT_EQ(TakeLog(), "+a.png");
    Images().CompleteOne();
    EXPECT_EQ(TakeLog(), "-a.png");
    EXPECT_FALSE(done);
}

TEST(ResourceTags, IncludeThoseOfRequiredViews) {
    EXPECT_EQ(ViewResourceLoader::GetViewResTagAry("test.outer"),
              (std::vector<std::string>{"cloud.png", "x.png", "y.png", "area.png"}));
    ResItem arrow = ViewResourceLoader::GetResItem("skeleton/ui/arrow.skeleton@animation");
    EXPECT_EQ(arrow.url + " " + arrow.textures + " " + arrow.param,
              "skeleton/ui/arrow/skeleton.json skeleton/ui/arrow/skeleton.png animation");
    EXPECT_EQ(ViewResourceLoader::GetResItem("s/city.spritesheet").url, "s/city.plist");
    EXPECT_THROW(ViewResourceLoader::GetResItem("a.doc"), std::runtime_error);
}

#include "engine/layoutanimation.h"

#include "engine/layoutattributes.h"
#include "engine/timeline.h"

namespace engine {
namespace {

void ReadKey(LayoutAttributes& a, int frame, Timeline& timeline) {
    // clang-format off
    constexpr std::pair<const char*, Timeline::Property> properties[] = {
        {"x", Timeline::X},           {"y", Timeline::Y},
        {"scale", Timeline::ScaleXY}, {"scaleX", Timeline::ScaleX},
        {"scaleY", Timeline::ScaleY}, {"rotation", Timeline::Rotation},
        {"opacity", Timeline::Opacity}};
    // clang-format on
    std::string node = a.Text("node");
    auto ease = static_cast<Timeline::Ease>(a.ChoiceIndex("ease", {"none", "in", "out", "inout", "jump"}));
    for (auto [name, property] : properties)
        if (a.Find(name)) timeline.AddKey(node, property, {frame, a.Number(name, 0), ease});
    if (a.Find("visible"))
        timeline.AddKey(node, Timeline::Visible,
                        {frame, a.Flag("visible", true) ? 1.f : 0.f, Timeline::Ease::Jump});
}

}  // namespace

void ReadLayoutAnimation(const LayoutFile& file, pugi::xml_node xml, Timeline& timeline) {
    LayoutAttributes a(file, xml);
    int first = a.WholeNumber("first", timeline.FirstFreeFrame()), frames = a.WholeNumber("frames", 0);
    std::string name = a.Text("name");
    if (name.empty() || frames <= 0) a.Fail("an animation needs a name and frames");
    a.CheckAllUsed();
    timeline.AddAnimation(name, first, first + frames);
    for (pugi::xml_node child : xml.children()) {
        if (child.type() != pugi::node_element) continue;
        LayoutAttributes k(file, child);
        int frame = k.WholeNumber("frame", 0);
        if (frame < 0 || frame > frames) k.Warn("the frame lies outside of the animation");
        if (k.Kind() == "Event")
            timeline.AddEvent(first + frame, k.Text("name"));
        else if (k.Kind() == "Key")
            ReadKey(k, first + frame, timeline);
        else
            k.Warn("an animation may only contain keys and events");
        k.CheckAllUsed();
    }
}

}  // namespace engine

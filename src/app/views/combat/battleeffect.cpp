#include "app/views/combat/battleeffect.h"

#include "app/controls/musicutil.h"
#include "engine/action.h"

using namespace engine;

SkeletonPtr NewSkeleton(const std::string& folder, const std::string& sounds) {
    auto skeleton = New<Skeleton>(folder + "/skeleton.json");
    if (!sounds.empty())
        skeleton->SetEventHandler([sounds](const SkeletonEvent& event) {
            if (event.name == "sound") PlayEffect("audio/sound/combat/" + sounds + "/" + event.text + ".mp3");
        });
    return skeleton;
}

void PlayAndRemove(Skeleton& skeleton, const std::string& animation, std::function<void()> then) {
    skeleton.SetCompleteHandler([&skeleton, then = std::move(then)](const SkeletonEvent&) {
        skeleton.Run(Sequence({Wait(1 / 60.0), Call([then] {
                                   if (then) then();
                               }),
                               RemoveSelf()}));
    });
    skeleton.Play(animation);
}

void PlayThenIdle(Skeleton& skeleton, const std::string& animation) {
    skeleton.Play(animation);
    skeleton.Queue("idle", true);
}

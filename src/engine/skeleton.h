// A figure of jointed parts that plays animations. With a missing file or animation, it shows nothing. It
// then reports the animation's end in the next frame, so that code that waits for this end goes on.
#pragma once
#include <memory>

#include "engine/node.h"

namespace engine {

struct Picture;
struct SkeletonData;

struct SkeletonEvent {
    int track;
    std::string animation;
    std::string name, text;  // only for a named event
};

class Skeleton : public Node {
  public:
    explicit Skeleton(const std::string& file);  // "skeleton/soldier/1101/skeleton.json"
    explicit Skeleton(std::shared_ptr<const SkeletonData> data);
    ~Skeleton() override;

    bool Has(std::string_view animation) const;
    // Replaces the track's animation, with a smooth transition. Higher tracks override lower ones.
    void Play(const std::string& animation, bool loops = false, int track = 0);
    // Starts when the current animation has ended.
    void Queue(const std::string& animation, bool loops = false, int track = 0);
    void Stop(int track = 0);
    // "" when the track has played nothing or was stopped.
    const std::string& PlayingAnimation(int track = 0) const;

    // Slots whose names start with `prefix` get this colour instead of their own.
    void Dye(std::string_view prefix, Color color);

    void SetBlendTime(double seconds) { blendTime_ = seconds; }
    void SetTimeScale(double scale) { timeScale_ = scale; }
    double TimeScale() const { return timeScale_; }

    // A bone's position in this node's space; the origin for an unknown bone. Also
    // correct before the first frame.
    Vec2 BonePosition(std::string_view name) const;

    // Handlers are called from the frame loop, after all tracks have advanced. Setting a handler replaces the
    // previous one. A looping animation completes at the end of every round.
    using Handler = std::function<void(const SkeletonEvent& event)>;
    void SetStartHandler(Handler handler) { start_ = std::move(handler); }
    void SetCompleteHandler(Handler handler) { complete_ = std::move(handler); }
    void SetEventHandler(Handler handler) { named_ = std::move(handler); }

    void Advance(double seconds);  // called by the frame loop while the node is on the running scene
    void Draw(Renderer& renderer) override;

  protected:
    void Entered() override;
    void Exited() override;
    NodePtr MakeEmptyCopy() const override;

  private:
    struct Track;
    struct Pose;
    struct Report {
        Handler Skeleton::* handler;
        SkeletonEvent event;
    };
    bool CheckAnimationExists(const std::string& animation) const;  // logs a missing animation
    void Begin(Track& track, const std::string& animation, bool loops);
    void AdvanceTrack(int number, double seconds);
    void QueueReport(Handler Skeleton::* handler, int track, const std::string& animation,
                     const std::string& name = {}, const std::string& text = {});
    void Forget(int track);  // drops the pending reports of a replaced animation
    const Pose& CurrentPose() const;

    std::shared_ptr<const SkeletonData> data_;
    std::string dyed_;  // start of the names of dyed slots; "": none
    Color dye_;
    std::vector<std::shared_ptr<const Picture>> pictures_;  // loaded at the first draw
    std::vector<std::unique_ptr<Track>> tracks_;
    std::vector<Report> reports_, telling_;
    Handler start_, complete_, named_;
    mutable std::unique_ptr<Pose> pose_;
    mutable bool poseOld_ = true;
    double blendTime_ = 0.1, timeScale_ = 1;
    uint64_t work_ = 0;
};

}  // namespace engine

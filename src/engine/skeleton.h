// A figure of jointed parts that plays animations. A missing file or animation shows nothing and reports its end in the
// next frame, so that code waiting for it goes on.
#pragma once
#include <memory>

#include "engine/node.h"

namespace engine {

struct Picture;
struct SkeletonData;

struct SkeletonEvent {
    int track;
    std::string animation;
    std::string name, text;  // of a named event
};

class Skeleton : public Node {
  public:
    explicit Skeleton(const std::string& file);  // "skeleton/soldier/1101/skeleton.json"
    explicit Skeleton(std::shared_ptr<const SkeletonData> data);
    ~Skeleton() override;

    bool Has(std::string_view animation) const;
    // Takes the place of what the track plays, gliding over from it. Higher tracks play over lower ones.
    void Play(const std::string& animation, bool loops = false, int track = 0);
    void Queue(const std::string& animation, bool loops = false, int track = 0);  // after what plays now has ended
    void Stop(int track = 0);
    const std::string& Playing(int track = 0) const;  // "" when the track has played nothing or was stopped

    // Slots whose names begin so take this colour in place of their own.
    void Dye(std::string_view prefix, Color color);

    void SetBlendTime(double seconds) { blendTime_ = seconds; }
    void SetTimeScale(double scale) { timeScale_ = scale; }
    double TimeScale() const { return timeScale_; }

    // A bone's place in this node's own space; the origin for an unknown one. Good from the start.
    Vec2 BonePosition(std::string_view name) const;

    // Called once a frame at most from the frame loop. Setting one replaces the last. A looping animation completes at the
    // end of every round.
    using Handler = std::function<void(const SkeletonEvent& event)>;
    void SetStartHandler(Handler handler) { start_ = std::move(handler); }
    void SetCompleteHandler(Handler handler) { complete_ = std::move(handler); }
    void SetEventHandler(Handler handler) { named_ = std::move(handler); }

    void Advance(double seconds);  // the frame loop's while the node is shown on the running scene
    void Draw(Renderer& renderer) override;

  protected:
    void Entered() override;
    void Exited() override;
    NodePtr Blank() const override;

  private:
    struct Track;
    struct Pose;
    struct Report {
        Handler Skeleton::* handler;
        SkeletonEvent event;
    };
    bool Knows(const std::string& animation) const;  // reports one that is missing
    void Begin(Track& track, const std::string& animation, bool loops);
    void AdvanceTrack(int number, double seconds);
    void Tell(Handler Skeleton::* handler, int track, const std::string& animation, const std::string& name = {}, const std::string& text = {});
    void Forget(int track);  // reports of what is replaced
    const Pose& CurrentPose() const;

    std::shared_ptr<const SkeletonData> data_;
    std::string dyed_;  // "": none
    Color dye_;
    std::vector<std::shared_ptr<const Picture>> pictures_;  // looked for when it is first drawn
    std::vector<std::unique_ptr<Track>> tracks_;
    std::vector<Report> reports_, telling_;
    Handler start_, complete_, named_;
    mutable std::unique_ptr<Pose> pose_;
    mutable bool poseOld_ = true;
    double blendTime_ = 0.1, timeScale_ = 1;
    uint64_t work_ = 0;
};

}  // namespace engine

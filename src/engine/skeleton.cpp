#include "engine/skeleton.h"

#include "base/log.h"
#include "engine/engine.h"
#include "engine/picture.h"
#include "engine/program.h"
#include "engine/shapes.h"
#include "engine/skeletonpose.h"

namespace engine {

namespace {

Program& InvertedProgram() {
    static auto* program = new Program("c.rgb = vec3(c.a) - c.rgb;");
    return *program;
}

}  // namespace

struct Skeleton::Track {
    struct Play {
        const SkeletonData::Animation* animation = nullptr;
        double time = 0;
        bool loops = false;
    };
    Play now, former;    // the previous one fades out
    double fading = -1;  // seconds since the change, -1: no fading
    size_t nextEvent = 0;
    bool ended = false;
    std::deque<std::pair<std::string, bool>> waiting;
};

struct Skeleton::Pose {
    SkeletonChanges changes;
    std::vector<Affine> bones;
    SkeletonMesh mesh;
};

Skeleton::Skeleton(const std::string& file) : Skeleton(LoadSkeletonData(file)) {}
Skeleton::Skeleton(SkeletonDataPtr data) : data_(std::move(data)) {}
Skeleton::~Skeleton() {
    if (work_) TheEngine().scheduler.Cancel(work_);
}

NodePtr Skeleton::MakeEmptyCopy() const { return New<Skeleton>(data_); }

void Skeleton::Entered() {
    work_ = TheEngine().scheduler.Every(0, [this](double elapsed) {
        if (!IsPaused()) Advance(elapsed * timeScale_);
    });
}
void Skeleton::Exited() { TheEngine().scheduler.Cancel(std::exchange(work_, 0)); }

bool Skeleton::Has(std::string_view animation) const {
    return data_ && data_->animations.contains(animation);
}

// ---- playing

void Skeleton::Play(const std::string& animation, bool loops, int track) {
    while (tracks_.size() <= static_cast<size_t>(track)) tracks_.push_back(std::make_unique<Track>());
    Forget(track);
    tracks_[track]->waiting.clear();
    QueueReport(&Skeleton::start_, track, animation);
    if (CheckAnimationExists(animation))
        Begin(*tracks_[track], animation, loops);
    else
        QueueReport(&Skeleton::complete_, track, animation);
}

bool Skeleton::CheckAnimationExists(const std::string& animation) const {
    if (data_ && !Has(animation))
        printFlaw("%s has no animation '%s'", data_->sheets[0].substr(0, data_->sheets[0].rfind('/')),
                  animation);
    return Has(animation);
}

void Skeleton::Queue(const std::string& animation, bool loops, int track) {
    bool busy = static_cast<size_t>(track) < tracks_.size() && tracks_[track]->now.animation &&
                !tracks_[track]->ended;
    if (busy)
        tracks_[track]->waiting.emplace_back(animation, loops);
    else
        Play(animation, loops, track);
}

void Skeleton::Stop(int track) {
    if (static_cast<size_t>(track) >= tracks_.size()) return;
    Forget(track);
    *tracks_[track] = Track();
    poseOld_ = true;
}

const std::string& Skeleton::PlayingAnimation(int track) const {
    static const std::string none;
    bool plays = static_cast<size_t>(track) < tracks_.size() && tracks_[track]->now.animation;
    return plays ? tracks_[track]->now.animation->name : none;
}

void Skeleton::Begin(Track& track, const std::string& animation, bool loops) {
    track.former = track.now;
    track.fading = track.now.animation && blendTime_ > 0 ? 0 : -1;
    track.now = {&data_->animations.find(animation)->second, 0, loops};
    track.nextEvent = 0;
    track.ended = false;
    poseOld_ = true;
}

void Skeleton::QueueReport(Handler Skeleton::* handler, int track, const std::string& animation,
                           const std::string& name, const std::string& text) {
    reports_.push_back({handler, {track, animation, name, text}});
}

void Skeleton::Forget(int track) {
    std::erase_if(reports_, [track](const Report& report) { return report.event.track == track; });
    for (Report& report : telling_)
        if (report.event.track == track) report.handler = nullptr;
}

void Skeleton::Advance(double seconds) {
    // Keeps the node alive, because a handler may remove it.
    NodePtr self = weak_from_this().lock() ? Self() : nullptr;
    for (size_t i = 0; i < tracks_.size(); ++i) AdvanceTrack(static_cast<int>(i), seconds);
    poseOld_ = true;
    telling_ = std::exchange(reports_, {});
    for (size_t i = 0; i < telling_.size(); ++i) {
        if (!telling_[i].handler) continue;
        Handler handler = this->*telling_[i].handler;
        SkeletonEvent event = telling_[i].event;
        if (handler) base::RunGuarded("skeleton event", [&] { handler(event); });
    }
    telling_.clear();
}

void Skeleton::AdvanceTrack(int number, double seconds) {
    Track& track = *tracks_[number];
    if (track.fading >= 0 && (track.fading += seconds) >= blendTime_) track.fading = -1;
    if (track.fading >= 0) track.former.time += seconds;
    if (!track.now.animation || track.ended) return;
    track.now.time += seconds;
    while (true) {
        const SkeletonData::Animation& animation = *track.now.animation;
        for (; track.nextEvent < animation.events.size() &&
               animation.events[track.nextEvent].time <= track.now.time;
             ++track.nextEvent) {
            const SkeletonData::Event& event = animation.events[track.nextEvent];
            QueueReport(&Skeleton::named_, number, animation.name, event.name, event.text);
        }
        if (track.now.time < animation.seconds) return;
        QueueReport(&Skeleton::complete_, number, animation.name);
        double rest = track.now.time - animation.seconds;
        if (!track.waiting.empty()) {
            auto [next, loops] = std::exchange(track.waiting.front(), {});
            track.waiting.pop_front();
            QueueReport(&Skeleton::start_, number, next);
            if (CheckAnimationExists(next)) {
                Begin(track, next, loops);
                track.now.time = rest;
                continue;
            }
            QueueReport(&Skeleton::complete_, number, next);
        }
        if (!track.now.loops) {
            track.now.time = animation.seconds;
            track.ended = true;
            return;
        }
        track.nextEvent = 0;
        track.now.time = animation.seconds > 0 ? rest : 0;
        if (animation.seconds < 1e-3) return;  // a still picture completes one round in each frame
    }
}

// ---- drawing

void Skeleton::Dye(std::string_view prefix, Color color) {
    dyed_ = prefix;
    dye_ = color;
    poseOld_ = true;
}

const Skeleton::Pose& Skeleton::CurrentPose() const {
    if (pose_ && !poseOld_) return *pose_;
    SkeletonChanges changes(*data_);
    auto apply = [](SkeletonChanges& to, const Track::Play& play) {
        double length = play.animation->seconds;
        to.Apply(*play.animation, play.loops && length > 0 ? std::fmod(play.time, length) : play.time);
    };
    for (const auto& track : tracks_) {
        if (!track->now.animation) continue;
        if (track->fading >= 0) {
            SkeletonChanges next = changes;
            apply(changes, track->former);
            apply(next, track->now);
            changes.Mix(next, static_cast<float>(track->fading / blendTime_));
        } else {
            apply(changes, track->now);
        }
    }
    for (size_t i = 0; !dyed_.empty() && i < data_->slots.size(); ++i) {
        if (!data_->slots[i].name.starts_with(dyed_)) continue;
        const Color& own = data_->slots[i].color;
        float* color = changes.slots[i].color;
        color[0] *= dye_.r / std::max(1.f, float(own.r));
        color[1] *= dye_.g / std::max(1.f, float(own.g));
        color[2] *= dye_.b / std::max(1.f, float(own.b));
    }
    std::vector<Affine> bones = PlaceBones(*data_, changes);
    SkeletonMesh mesh = MakeMesh(*data_, changes, bones);
    pose_.reset(new Pose{std::move(changes), std::move(bones), std::move(mesh)});
    poseOld_ = false;
    return *pose_;
}

Vec2 Skeleton::BonePosition(std::string_view name) const {
    int bone = data_ ? data_->FindBone(name) : -1;
    return bone < 0 ? Vec2{} : CurrentPose().bones[bone] * Vec2{};
}

void Skeleton::Draw(Renderer& renderer) {
    if (!data_ || data_->slots.empty()) return;
    if (pictures_.empty())
        for (const std::string& sheet : data_->sheets) pictures_.push_back(ThePictures().Get(sheet));
    std::vector<Vertex> vertices = CurrentPose().mesh.vertices;
    const Color tint = Tint();
    int cut = -1;
    const auto cutTo = [&](int outline) {
        if (outline == cut) return;
        if (cut >= 0) renderer.PopStencil();
        if (outline >= 0) renderer.PushStencil([&] { DrawPolygon(renderer, pose_->mesh.outlines[outline]); });
        cut = outline;
    };
    for (const SkeletonMesh::Run& run : pose_->mesh.runs) {
        cutTo(run.cut);
        const Picture& picture = *pictures_[run.sheet];
        const std::span part = std::span(vertices).subspan(run.from, run.vertices);
        for (Vertex& vertex : part) {
            vertex.uv = {picture.uv.x + vertex.uv.x * picture.uv.width,
                         picture.uv.y + vertex.uv.y * picture.uv.height};
            Color& color = vertex.color;
            color = {static_cast<uint8_t>(color.r * tint.r / 255),
                     static_cast<uint8_t>(color.g * tint.g / 255),
                     static_cast<uint8_t>(color.b * tint.b / 255), color.a};
        }
        const auto indices =
            std::span<const uint16_t>(pose_->mesh.indices).subspan(run.fromIndex, run.indices);
        if (run.screens)
            renderer.DrawTriangles(picture.texture, part, indices, Blend::Multiply, &InvertedProgram());
        renderer.DrawTriangles(picture.texture, part, indices, run.blend);
    }
    cutTo(-1);
}

}  // namespace engine

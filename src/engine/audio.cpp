#include "engine/audio.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include "base/files.h"
#include "base/log.h"

namespace engine {
namespace {

constexpr int channels = 32;

// Keeps the mixed sound from clipping. Sounds are mixed as floats, whose sum has no upper limit. Where it is
// too loud, the volume drops at once and recovers within a quarter of a second. Runs on the mixer's thread.
void LimitPeaks(void*, Uint8* stream, int bytes) {
    constexpr float most = 0.9f, recovery = 1e-4f;
    static float gain = 1;
    auto* samples = reinterpret_cast<float*>(stream);
    const int count = bytes / static_cast<int>(sizeof(float));
    for (int i = 0; i + 1 < count; i += 2) {
        const float peak = std::max(std::abs(samples[i]), std::abs(samples[i + 1]));
        gain = std::min(gain + recovery, peak > most ? most / peak : 1.f);
        samples[i] *= gain;
        samples[i + 1] *= gain;
    }
}

int MixerVolume(float volume) { return static_cast<int>(std::clamp(volume, 0.f, 1.f) * MIX_MAX_VOLUME); }

}  // namespace

struct Audio::Stream {
    Mix_Music* music;
    ~Stream() { Mix_FreeMusic(music); }
};
struct Audio::Sample {
    Mix_Chunk* chunk = nullptr;  // null when the file is missing or broken
    ~Sample() { Mix_FreeChunk(chunk); }
};

Audio::Audio() = default;
Audio::~Audio() = default;

Audio& TheAudio() {
    static Audio* audio = new Audio;  // never destroyed: objects that outlive main may still stop sounds
    return *audio;
}

bool Audio::Open() {
    if (std::exchange(tried_, true)) return open_;
    open_ = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0 &&
            Mix_OpenAudioDevice(44100, AUDIO_F32SYS, 2, 1024, nullptr, SDL_AUDIO_ALLOW_FREQUENCY_CHANGE) == 0;
    if (!open_) {
        printInfo("no sound: %s", SDL_GetError());
        return false;
    }
    Mix_AllocateChannels(channels);
    Mix_SetPostMix(LimitPeaks, nullptr);
    Mix_VolumeMusic(MixerVolume(musicVolume_));
    return true;
}

void Audio::PlayMusic(const std::string& file, bool loops) {
    StopMusic();
    music_ = file;
    std::string path = base::TheFiles().FullPath(file);
    if (path.empty()) return printFlaw("can't find bgm file %s", file);
    if (!Open()) return;
    Mix_Music* music = Mix_LoadMUS(path.c_str());
    if (!music) return printFlaw("can't play the music %s: %s", path, Mix_GetError());
    stream_.reset(new Stream{music});
    Mix_PlayMusic(music, loops ? -1 : 0);
    Mix_VolumeMusic(MixerVolume(musicVolume_));
}

void Audio::StopMusic() {
    stream_.reset();
    music_.clear();
}

void Audio::SetMusicVolume(float volume) {
    musicVolume_ = std::clamp(volume, 0.f, 1.f);
    if (open_) Mix_VolumeMusic(MixerVolume(musicVolume_));
}

void Audio::PreloadEffect(const std::string& file) {
    if (IsLoaded(file)) return;
    auto sample = std::make_unique<Sample>();
    std::string path = base::TheFiles().FullPath(file);
    if (path.empty()) {
        printFlaw("can't find effect file %s", file);
    } else if (Open()) {
        sample->chunk = Mix_LoadWAV(path.c_str());
        if (!sample->chunk) printFlaw("can't play the sound %s: %s", path, Mix_GetError());
    }
    effects_[file] = std::move(sample);
}

void Audio::UnloadEffect(const std::string& file) { effects_.erase(file); }

bool Audio::PlayEffect(const std::string& file) {
    PreloadEffect(file);
    Mix_Chunk* chunk = effects_[file]->chunk;
    return chunk && Mix_PlayChannel(-1, chunk, 0) >= 0;
}

void Audio::Pause() {
    if (!open_) return;
    Mix_PauseMusic();
    Mix_Pause(-1);
}
void Audio::Resume() {
    if (!open_) return;
    Mix_ResumeMusic();
    Mix_Resume(-1);
}

}  // namespace engine

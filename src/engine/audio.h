// Sound: one music stream and any number of short effects, all by their game names ("audio/sound/base/lvup.mp3").
// A file that is missing or broken is reported and stays silent. Without a sound device everything stays silent.
#pragma once
#include <map>
#include <memory>
#include <string>

namespace engine {

class Audio {
  public:
    Audio();
    ~Audio();

    // Music. Starting a track ends the former one.
    void PlayMusic(const std::string& file, bool loops = true);
    void StopMusic();
    void SetMusicVolume(float volume);  // 0 to 1
    float MusicVolume() const { return musicVolume_; }
    const std::string& Music() const { return music_; }  // the file asked for last, until it is stopped

    // Effects. One that isn't loaded is loaded by its first use and stays until it is unloaded, which also ends it.
    void PreloadEffect(const std::string& file);
    void UnloadEffect(const std::string& file);
    bool IsLoaded(const std::string& file) const { return effects_.contains(file); }
    bool PlayEffect(const std::string& file);  // false when nothing is heard

    // The program goes to the background and comes back.
    void Pause();
    void Resume();

  private:
    struct Stream;
    struct Sample;
    bool Open();

    std::unique_ptr<Stream> stream_;
    std::map<std::string, std::unique_ptr<Sample>, std::less<>> effects_;
    std::string music_;
    float musicVolume_ = 1;
    bool tried_ = false, open_ = false;
};

Audio& TheAudio();

}  // namespace engine

#include "engine/audio.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>

#include "base/files.h"
#include "base/log.h"

using namespace engine;

// Sound that nobody hears, also when the test runs by itself.
const int dummy = setenv("SDL_AUDIODRIVER", "dummy", 1);

TEST(Audio, PlaysByGameNamesAndStaysSilentWithoutFiles) {
    Audio& audio = TheAudio();
    int errors = base::ErrorCount();
    audio.PlayMusic("audio/music/city.mp3");
    EXPECT_EQ(audio.Music(), "audio/music/city.mp3");
    audio.SetMusicVolume(2);
    EXPECT_EQ(audio.MusicVolume(), 1);
    const std::string click = "audio/sound/base/click_button.mp3";
    int first = audio.PlayEffect(click), second = audio.PlayEffect(click, true, 0.5);
    EXPECT_GE(first, 0);
    EXPECT_NE(first, second);
    EXPECT_TRUE(audio.IsLoaded(click));
    audio.UnloadEffect(click);
    EXPECT_FALSE(audio.IsLoaded(click));
    EXPECT_EQ(audio.PlayEffect("audio/none.mp3"), -1);
    audio.PlayMusic("audio/none.mp3");
    audio.StopMusic();
    EXPECT_EQ(base::ErrorCount(), errors);
}

TEST(Audio, ABrokenFileIsReportedWithItsName) {
    std::string folder = std::filesystem::temp_directory_path() / "audio_test";
    base::Files::WritePath(folder + "/broken.wav", "RIFF, but no sound");
    base::TheFiles().AddSearchPath(folder);
    std::string printed;
    auto former = base::SetPrintFunc([&](const std::string& line) { printed += line; });
    EXPECT_EQ(TheAudio().PlayEffect("broken.mp3"), -1);
    base::SetPrintFunc(former);
    EXPECT_NE(printed.find("broken.wav"), std::string::npos) << printed;
    TheAudio().UnloadEffect("broken.mp3");
    base::Files::RemovePath(folder);
}

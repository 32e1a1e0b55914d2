// Simulates a phone: actions of the player and of the system reach the game as SDL events.
//
//     Phone::Resize({2400, 1080}); Phone::Tap(place); Phone::Call(600);
#pragma once
#include <SDL.h>

#include "base/clock.h"
#include "engine/device.h"
#include "engine/engine.h"
#include "engine/window.h"

struct Phone {
    using Size = engine::Size;
    using Vec2 = engine::Vec2;

    // Returns the window that all tests of a program share. It is opened before anything is drawn, and its
    // real size differs from the requested one.
    static engine::Window& Window() {
        static engine::Window window = [] {
            SDL_setenv("SDL_VIDEODRIVER", "offscreen", 0);
            engine::TheDevice().system = "android";
            return engine::Window("phone", engine::designSize);
        }();
        return window;
    }
    struct Opened : testing::Environment {
        void SetUp() override {
            Window();
            int width = 0, height = 0;
            SDL_GL_GetDrawableSize(SDL_GL_GetCurrentWindow(), &width, &height);
            const Size real{static_cast<float>(width), static_cast<float>(height)};
            EXPECT_FALSE(real == engine::designSize);
            EXPECT_EQ(engine::TheEngine().ScreenPixels(), real);
        }
    };

    static void Send(SDL_Event event) {
        SDL_PushEvent(&event);
        Window().HandleInput();
    }
    static void Send(Uint32 type) {
        SDL_Event event{};
        event.type = type;
        Send(event);
    }

    // Changes the size of the screen without an event.
    static void Resize(Size pixels) {
        SDL_Window* window = SDL_GL_GetCurrentWindow();
        SDL_SetWindowFullscreen(window, 0);  // a full-screen window has a fixed size here
        SDL_SetWindowSize(window, static_cast<int>(pixels.width), static_cast<int>(pixels.height));
        SDL_FlushEvent(SDL_WINDOWEVENT);
        Window().HandleInput();
        engine::TheEngine().Step(0.3);
    }

    static void Finger(Uint32 type, int id, Vec2 place) {
        SDL_Event event{};
        event.type = type;
        event.tfinger.fingerId = id;
        event.tfinger.x = place.x / engine::TheEngine().VisibleSize().width;
        event.tfinger.y = 1 - place.y / engine::TheEngine().VisibleSize().height;
        Send(event);
    }
    static void Tap(Vec2 place, int finger = 1) {
        Finger(SDL_FINGERDOWN, finger, place);
        Finger(SDL_FINGERUP, finger, place);
        engine::TheEngine().Step(0.25);
        Window().HandleInput();
    }
    static void Drag(Vec2 from, Vec2 to, int finger = 1) {  // leaves the finger down
        Finger(SDL_FINGERDOWN, finger, from);
        for (int i = 1; i <= 10; ++i) {
            Finger(SDL_FINGERMOTION, finger, from + (to - from) * (static_cast<float>(i) / 10));
            engine::TheEngine().Step(0);
        }
    }

    static void Type(const std::string& text) {
        SDL_Event event{};
        event.type = SDL_TEXTINPUT;
        std::snprintf(event.text.text, sizeof event.text.text, "%s", text.c_str());
        Send(event);
    }
    // Corrects typed text as phone keyboards do, which don't use compositions: deletes the characters that
    // have changed, and sends new ones.
    static void Retype(int characters, const std::string& text) {
        SDL_Event event{};
        event.type = SDL_KEYDOWN;
        event.key.keysym.sym = SDLK_BACKSPACE;
        for (int i = 0; i < characters; ++i) Send(event);
        if (!text.empty()) Type(text);
    }
    // Sends a text that the keyboard is still composing.
    static void Compose(const std::string& text) {
        SDL_Event event{};
        const bool isLong = text.size() >= sizeof event.edit.text;
        event.type = isLong ? SDL_TEXTEDITING_EXT : SDL_TEXTEDITING;
        if (isLong)
            event.editExt.text = SDL_strdup(text.c_str());
        else
            std::snprintf(event.edit.text, sizeof event.edit.text, "%s", text.c_str());
        Send(event);
    }

    static void Leave() {
        Send(SDL_APP_WILLENTERBACKGROUND);
        Send(SDL_APP_DIDENTERBACKGROUND);
    }
    static void Return() {
        Send(SDL_APP_WILLENTERFOREGROUND);
        Send(SDL_APP_DIDENTERFOREGROUND);
    }
    // Simulates a phone call: the game goes to the background and loses its graphics context.
    static void Call(double seconds) {
        Leave();
        dynamic_cast<base::ManualClock&>(base::TheClock()).Advance(seconds);
        Return();
        Send(SDL_RENDER_DEVICE_RESET);
        Window().Draw();
    }
};

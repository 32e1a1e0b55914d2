#include "engine/window.h"

#include <SDL.h>

#include <filesystem>

#include "base/files.h"
#include "base/log.h"
#include "engine/device.h"
#include "engine/editbox.h"
#include "engine/engine.h"
#include "engine/fingertip.h"
#include "engine/gl.h"
#include "engine/layout.h"
#include "engine/node.h"
#include "engine/picture.h"
#include "engine/pixels.h"
#include "engine/applifecycle.h"
#include "engine/renderer.h"
#include "engine/rendertexture.h"
#include "engine/skeletondata.h"
#include "engine/text.h"

namespace engine {
namespace {

SDL_Window* window = nullptr;
SDL_GLContext context = nullptr;
unsigned generation = 1;

// The graphics driver caches shaders in a sparse file. When the disk is full, writing to it crashes the
// program, so the cache is switched off.
void DisableShaderCacheOnFullDisk() {
    const char *cache = std::getenv("XDG_CACHE_HOME"), *home = std::getenv("HOME");
    std::error_code error;
    const auto space = std::filesystem::space(cache && std::filesystem::exists(cache, error) ? cache
                                              : home                                         ? home
                                                                                             : "/",
                                              error);
    if (!error && space.available < 32 << 20) SDL_setenv("MESA_SHADER_CACHE_DISABLE", "true", 0);
}

// Forgets what is cached of files, because layouts may have been edited while the game is running. Screens
// that are opened from now on show the changes.
void ReloadEditedFiles() {
    if (base::TheFiles().IsPackaged()) return;
    base::TheFiles().ForgetFoundPaths();
    ForgetLayouts();
}

void SetHints() {
    // A touch isn't also reported as a mouse event, nor the other way round.
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    // A click that activates the window also counts as a tap.
    SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");
    // Without a graphics driver, EGL reports an error, while the default ends the program.
    SDL_SetHint(SDL_HINT_VIDEO_X11_FORCE_EGL, "1");
    // Otherwise some desktops switch off their effects while the game is open.
    SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");
    // Unfinished text of an input method comes as a whole, not in pieces of ten Chinese characters.
    SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");
    SDL_SetHint(SDL_HINT_ORIENTATIONS, "LandscapeLeft LandscapeRight");
    SDL_SetHint(SDL_HINT_ANDROID_TRAP_BACK_BUTTON, "1");  // the back button is reported as a key
    // A swipe from the lower edge only shows the indicator, the next one leaves the game.
    SDL_SetHint(SDL_HINT_IOS_HIDE_HOME_INDICATOR, "2");
}

// Handles system events immediately, because some systems don't wait until the event queue is read. Some
// systems call this on another thread.
int HandleSystemEvent(void*, SDL_Event* event) {
    switch (event->type) {
        case SDL_APP_WILLENTERBACKGROUND: TheAppLifecycle().Leave(); break;
        case SDL_APP_DIDENTERFOREGROUND: TheAppLifecycle().Return(); break;
        case SDL_APP_LOWMEMORY:
            base::PostToMainThread([] {
                PurgeSkeletonData();
                ThePictures().PurgeUnused();
                ForgetLayouts();
            });
            break;
        default: break;
    }
    return 0;
}

void OpenContext(const char* title, base::Size pixels, unsigned flags) {
    DisableShaderCacheOnFullDisk();
    SetHints();
    if (SDL_Init(SDL_INIT_VIDEO) != 0) throw std::runtime_error(std::string("no display: ") + SDL_GetError());
    SDL_EnableScreenSaver();
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 2);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 8);
    SDL_Rect screen{};  // the window is enlarged on a screen with more pixels
    SDL_GetDisplayBounds(0, &screen);
    if (static_cast<float>(screen.w) < pixels.width || static_cast<float>(screen.h) < pixels.height)
        flags |= SDL_WINDOW_MAXIMIZED;
    pixels = pixels * std::max(1.f, std::min(static_cast<float>(screen.w) / 1920,
                                             static_cast<float>(screen.h) / 1080));
    window = SDL_CreateWindow(title, SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                              static_cast<int>(pixels.width), static_cast<int>(pixels.height),
                              SDL_WINDOW_OPENGL | flags);
    if (!window) throw std::runtime_error(std::string("no window: ") + SDL_GetError());
    context = SDL_GL_CreateContext(window);
    if (!context) throw std::runtime_error(std::string("no graphics context: ") + SDL_GetError());
}

base::Vec2 ToWorld(int x, int y) {
    int width = 0, height = 0;
    SDL_GetWindowSize(window, &width, &height);
    base::Size visible = TheEngine().VisibleSize();
    return {static_cast<float>(x) * visible.width / static_cast<float>(width),
            static_cast<float>(height - y) * visible.height / static_cast<float>(height)};
}

std::string KeyName(const SDL_Keysym& key) {
    if (key.sym == SDLK_ESCAPE || key.sym == SDLK_AC_BACK) return "back";
    if (key.sym == SDLK_KP_ENTER) return "return";
    const bool control = key.mod & (KMOD_CTRL | KMOD_GUI), shift = key.mod & KMOD_SHIFT;
    // A Thai keyboard has no "c", so the key's place on the keyboard counts.
    const bool isForeign = key.sym >= 0x80 && !(key.sym & SDLK_SCANCODE_MASK);
    std::string name = control && isForeign ? SDL_GetScancodeName(key.scancode) : SDL_GetKeyName(key.sym);
    for (char& c : name) c = static_cast<char>(std::tolower(static_cast<unsigned char>(c)));
    return std::string(control ? "ctrl+" : "") + (shift ? "shift+" : "") + name;
}

// The size of the area that a finger hits without aiming, in units of the visible screen.
float FingerSize() {
    // `phone`: the height of a screen of 6 inches, in millimetres.
    constexpr float millimetres = 7, inch = 25.4f, phone = 62;
    // Range in which a screen's reported height is plausible.
    constexpr float least = 50, most = 300;
    float dots = 0;
    const int display = std::max(0, SDL_GetWindowDisplayIndex(window));
    const float height = SDL_GetDisplayDPI(display, nullptr, nullptr, &dots) == 0 && dots > 0
                             ? TheEngine().ScreenPixels().height / dots * inch
                             : 0;
    return millimetres / (height < least || height > most ? phone : height) *
           TheEngine().VisibleSize().height;
}

// Tells the system where the text cursor is: it shows suggestions there, and its keyboard must not cover it.
void PlaceSuggestions(const base::Rect& place) {
    SDL_Rect box{};
    SDL_GetWindowSize(window, &box.w, &box.h);
    base::Size visible = TheEngine().VisibleSize();
    float x = static_cast<float>(box.w) / visible.width, y = static_cast<float>(box.h) / visible.height;
    box = {static_cast<int>(place.x * x), static_cast<int>((visible.height - place.Top()) * y),
           static_cast<int>(place.width * x) + 1, static_cast<int>(place.height * y)};
    SDL_SetTextInputRect(&box);
}

}  // namespace

// Creates a hidden window if there is no graphics context yet. The context stays until the process ends.
void EnsureContext() {
    if (!context) {
        if (!std::getenv("DISPLAY") && !std::getenv("WAYLAND_DISPLAY"))
            SDL_setenv("SDL_VIDEODRIVER", "offscreen", 0);
        OpenContext("", {64, 64}, SDL_WINDOW_HIDDEN);
    }
}
unsigned ContextGeneration() { return generation; }

bool DrawsInSoftware() {
    EnsureContext();
    static const bool isSoftware =
        std::string(reinterpret_cast<const char*>(glGetString(GL_RENDERER))).starts_with("llvmpipe");
    return isSoftware;
}

Window::Window(const std::string& title, base::Size pixels) {
    if (context) throw std::logic_error("the graphics context exists already");
    OpenContext(title.c_str(), pixels,
                SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI |
                    (TheDevice().IsPhone() ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0));
    SDL_AddEventWatch(HandleSystemEvent, nullptr);
    // Without a display, SDL chooses a driver that shows nothing, and the player would never see the game.
    const std::string_view driver = SDL_GetCurrentVideoDriver();
    if ((driver == "offscreen" || driver == "dummy") && !std::getenv("SDL_VIDEODRIVER"))
        throw std::runtime_error(
            "there is no display: set SDL_VIDEODRIVER=offscreen to run without a window");
    SDL_GL_SetSwapInterval(1);
    FitScreen();
}

Window::~Window() = default;

void Window::SetIcon(const std::string& picture) try {
    Pixels icon = ReadPixels(picture);
    const std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)> surface(
        SDL_CreateRGBSurfaceWithFormatFrom(icon.pixels.data(), icon.width, icon.height, 32, icon.width * 4,
                                           SDL_PIXELFORMAT_RGBA32),
        SDL_FreeSurface);
    SDL_SetWindowIcon(window, surface.get());
} catch (const std::exception& error) {
    printFlaw("%s", error.what());
}

std::shared_ptr<void> KeepAwake() {
    static std::weak_ptr<void> kept;
    if (auto awake = kept.lock()) return awake;
    SDL_DisableScreenSaver();
    std::shared_ptr<void> awake(&kept, [](void*) { SDL_EnableScreenSaver(); });
    kept = awake;
    return awake;
}

void PostTouchCancellation() {
    SDL_Event event{};
    event.type = SDL_USEREVENT;
    SDL_PushEvent(&event);
}

void SetWindowTitle(const std::string& title) { SDL_SetWindowTitle(window, title.c_str()); }

void ShowMessageBox(const std::string& title, const std::string& text) {
    SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, title.c_str(), text.c_str(), nullptr);
}

// Tells the engine the window's size when it has changed. HandleInput calls this each time, because not every
// system reports a change of the size. On a phone, the window always fills the screen.
void Window::FitScreen() {
    int width = 0, height = 0;
    SDL_GL_GetDrawableSize(window, &width, &height);
    const base::Size pixels{static_cast<float>(width), static_cast<float>(height)};
    if (pixels.width > 0 && pixels.height > 0 && !(pixels == TheEngine().ScreenPixels()))
        TheEngine().SetScreenSize(pixels);
}

void Window::HandleFinger(unsigned type, int id, base::Vec2 place) {
    TouchDispatcher& touches = TheEngine().touches;
    if (type == SDL_FINGERDOWN) aimed_[id] = SnapToButton(place, FingerSize()) - place;
    place += aimed_[id];
    if (type == SDL_FINGERDOWN) return touches.Began(id, place);
    if (type == SDL_FINGERMOTION) return touches.Moved(id, place);
    aimed_.erase(id);
    touches.Ended(id, place);
}

// Opens or closes the keyboard when another text field has the focus. A phone's keyboard covers
// half of the screen, so the system must know the text's place before the keyboard opens. The
// player may close the keyboard.
void Window::ShowKeyboard() {
    TouchDispatcher& touches = TheEngine().touches;
    if (touches.textInput && hasKeyboard_ && typed_ == EditBox::Focused() && !SDL_IsTextInputActive())
        touches.DispatchKey("back");
    const EditBox* typed = touches.textInput ? EditBox::Focused() : nullptr;
    const bool isSame = typed == typed_ && hasKeyboard_ == (typed != nullptr);
    const bool isAsked = std::exchange(EditBox::asksKeyboard, false) || cursor_.y != touches.textPlace.y;
    if (typed && !(isSame && cursor_ == touches.textPlace)) PlaceSuggestions(cursor_ = touches.textPlace);
    // Starting the text input again opens a phone's keyboard that the player has closed, or makes room for a
    // new line. On a computer, it would discard an input method's unfinished text.
    if (isSame) {
        if (typed && isAsked && TheDevice().IsPhone()) SDL_StartTextInput();
        return;
    }
    typed_ = typed;
    SDL_StopTextInput();
    // Unfinished text belongs to the previous text field, which has it already.
    SDL_FlushEvents(SDL_TEXTEDITING, SDL_TEXTEDITING_EXT);
    if ((hasKeyboard_ = typed != nullptr)) SDL_StartTextInput();
}

void Window::HandleInput() {
    Engine& engine = TheEngine();
    FitScreen();
    ShowKeyboard();
    SDL_Event event;
    while (SDL_PollEvent(&event)) {
        switch (event.type) {
            case SDL_QUIT: engine.ending = true; break;
            case SDL_MOUSEBUTTONDOWN:
                if (event.button.button == SDL_BUTTON_LEFT)
                    engine.touches.Began(0, ToWorld(event.button.x, event.button.y));
                break;
            case SDL_MOUSEMOTION: engine.touches.Moved(0, ToWorld(event.motion.x, event.motion.y)); break;
            case SDL_MOUSEBUTTONUP:
                if (event.button.button == SDL_BUTTON_LEFT)
                    engine.touches.Ended(0, ToWorld(event.button.x, event.button.y));
                break;
            case SDL_MOUSEWHEEL: {
                float notches =
                    event.wheel.preciseY * (event.wheel.direction == SDL_MOUSEWHEEL_FLIPPED ? -1.f : 1.f);
                if (notches != 0)
                    engine.touches.DispatchWheel(ToWorld(event.wheel.mouseX, event.wheel.mouseY), notches);
                break;
            }
            case SDL_FINGERDOWN:
            case SDL_FINGERMOTION:
            case SDL_FINGERUP: {
                base::Size visible = engine.VisibleSize();
                base::Vec2 place{event.tfinger.x * visible.width, (1 - event.tfinger.y) * visible.height};
                HandleFinger(event.type, static_cast<int>(event.tfinger.fingerId & 0xFFFF) + 1, place);
                break;
            }
            case SDL_USEREVENT: engine.touches.CancelAll(); break;
            case SDL_KEYDOWN: {
                const std::string key = KeyName(event.key.keysym);
                if (!event.key.repeat || key != "back") engine.touches.DispatchKey(key);
                // A Russian keyboard also sends a letter with Ctrl+A, which isn't wanted.
                if (key.starts_with("ctrl+") && !(event.key.keysym.mod & KMOD_ALT))
                    SDL_FlushEvent(SDL_TEXTINPUT);
                break;
            }
            case SDL_TEXTEDITING:
                if (engine.touches.textComposed) engine.touches.textComposed(event.edit.text);
                break;
            case SDL_TEXTEDITING_EXT:  // a long unfinished text
                if (engine.touches.textComposed) engine.touches.textComposed(event.editExt.text);
                SDL_free(event.editExt.text);
                break;
            case SDL_TEXTINPUT:
                if (engine.touches.textInput) engine.touches.textInput(event.text.text);
                break;
            case SDL_WINDOWEVENT:
                // The touches that follow belong to the new size.
                if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) FitScreen();
                if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) engine.touches.CancelAll();
                if (event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED) ReloadEditedFiles();
                break;
            case SDL_RENDER_DEVICE_RESET: engine.HandleContextLoss(); break;
            default: break;
        }
    }
}

void Window::WaitForInput() { SDL_WaitEventTimeout(nullptr, 1000); }

void Window::Draw() {
    if (TheAppLifecycle().IsAway() || SDL_GetWindowFlags(window) & SDL_WINDOW_MINIMIZED) return;
    TheEngine().Draw();
    SDL_GL_SwapWindow(window);
}

namespace {

void DrawStatistics(Renderer& renderer, int calls) {
    static auto* text = new Text("", 16);
    static auto since = std::chrono::steady_clock::now();
    static int pictures = 0;
    ++pictures;
    std::chrono::duration<double> seconds = std::chrono::steady_clock::now() - since;
    if (seconds.count() >= 0.5 || text->GetText().empty()) {
        text->SetText(base::Format("%.1f / s   %d", pictures / std::max(seconds.count(), 1e-3), calls));
        text->SetOutline({0, 0, 0}, 1);
        text->SetAnchor({0, 0});
        since = std::chrono::steady_clock::now();
        pictures = 0;
    }
    text->Visit(renderer);
}

}  // namespace

void Engine::Draw() {
    static auto* renderer = new Renderer;
    const auto draw = [this](Renderer& target) {
        if (Node* scene = RunningScene()) base::RunGuarded("drawing", [&] { scene->Visit(target); });
        if (showsStatistics) DrawStatistics(target, drawCalls_);
        target.Flush();
        drawCalls_ = target.counts.calls;
    };
    const auto width = static_cast<int>(pixels_.width), height = static_cast<int>(pixels_.height);
    if (DrawsInSoftware()) {
        static std::unique_ptr<RenderTexture> screen;
        if (!screen || !(screen->Space() == visible_) || screen->GetTexture()->Width() != width) {
            screen = std::make_unique<RenderTexture>(visible_, pixels_.width / visible_.width);
            glBindTexture(GL_TEXTURE_2D, screen->GetTexture()->Id());  // it is shown pixel for pixel
            for (const unsigned filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER})
                glTexParameteri(GL_TEXTURE_2D, filter, GL_NEAREST);
        }
        screen->Draw(draw);
        renderer->Begin(visible_, width, height);
        renderer->DrawQuad(screen->GetTexture(), {0, 0, visible_.width, visible_.height},
                           screen->GetPicture()->uv, {}, Blend::None);
    } else {
        renderer->Begin(visible_, width, height);
        glClearColor(0, 0, 0, 1);
        glClear(GL_COLOR_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
        draw(*renderer);
    }
    renderer->End();
}

void Engine::HandleContextLoss() { ++generation; }

}  // namespace engine

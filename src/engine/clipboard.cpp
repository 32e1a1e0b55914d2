#include "engine/clipboard.h"

#include <SDL.h>

bool engine::CopyToClipboard(const std::string& text) {
    return SDL_WasInit(SDL_INIT_VIDEO) && SDL_SetClipboardText(text.c_str()) == 0;
}

std::string engine::ClipboardText() {
    if (!SDL_WasInit(SDL_INIT_VIDEO)) return {};
    std::unique_ptr<char, decltype(&SDL_free)> text(SDL_GetClipboardText(), SDL_free);
    return text ? text.get() : "";
}

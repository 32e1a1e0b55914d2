#include "engine/clipboard.h"

#include <SDL.h>

bool engine::CopyToClipboard(const std::string& text) {
    return SDL_WasInit(SDL_INIT_VIDEO) && SDL_SetClipboardText(text.c_str()) == 0;
}

/*
 * Asks SDL for the folder; without an answer "./" serves.
 */
#include "engine/io/ProgramFolder.h"

#include <SDL.h>

std::string programFolder()
{
    char* base = SDL_GetBasePath();
    std::string folder = base ? base : "./";
    SDL_free(base);
    return folder;
}

#include "engine/audio/Speaker.h"

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Workers.h"

#include <SDL.h>
#include <SDL_mixer.h>
#include <sndfile.h>

#include <mutex>

namespace {

std::shared_ptr<Mix_Chunk> decode(const std::string& path)
{
    static std::mutex mutex; // the decoders start themselves at their first file
    std::lock_guard lock(mutex);
    return {Mix_LoadWAV(path.c_str()), [](Mix_Chunk* chunk) {
                if (chunk) Mix_FreeChunk(chunk);
            }};
}

int level(double volume)
{
    return static_cast<int>(std::clamp(volume, 0.0, 1.0) * MIX_MAX_VOLUME + 0.5);
}

} // namespace

bool Speaker::open()
{
    if (Clock::isVirtual()) return false;
    if (tried_) return opened_;
    tried_ = true;
    opened_ = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0 && Mix_OpenAudio(44100, AUDIO_S16SYS, 2, 1024) == 0;
    if (!opened_) logs::info(std::string("no sound device: ") + SDL_GetError());
    return opened_;
}

void Speaker::play(int channel, const std::string& path, bool loop, double volume)
{
    if (!open()) return;
    if (channel == kMusic) {
        playMusic(path, loop);
        setVolume(channel, volume);
        return;
    }
    Effect& effect = effects_[path];
    if (!effect) effect = decode(path);
    if (!effect) return logs::warn("sound " + path + ": " + Mix_GetError());
    if (channel >= static_cast<int>(channels_.size())) {
        channels_.resize(static_cast<size_t>(channel) + 1);
        Mix_AllocateChannels(channel + 1);
    }
    setVolume(channel, volume);
    Mix_PlayChannel(channel, effect.get(), loop ? -1 : 0);
    channels_[static_cast<size_t>(channel)] = effect;
}

void Speaker::playMusic(const std::string& path, bool loop)
{
    // Through a stream, since by its name the file would be taken for what the name ends in.
    SDL_RWops* stream = SDL_RWFromFile(path.c_str(), "rb");
    Mix_Music* music = stream ? Mix_LoadMUS_RW(stream, 1) : nullptr;
    if (!music) return logs::warn("music " + path + ": " + Mix_GetError());
    music_ = std::shared_ptr<void>(music, [](void* old) { Mix_FreeMusic(static_cast<Mix_Music*>(old)); });
    Mix_PlayMusic(music, loop ? -1 : 1);
}

void Speaker::stop(int channel)
{
    if (!has(channel)) return;
    if (channel == kMusic)
        music_.reset();
    else
        Mix_HaltChannel(channel);
}

void Speaker::pause(int channel)
{
    if (!has(channel)) return;
    if (channel == kMusic)
        Mix_PauseMusic();
    else
        Mix_Pause(channel);
}

void Speaker::resume(int channel)
{
    if (!has(channel)) return;
    if (channel == kMusic)
        Mix_ResumeMusic();
    else
        Mix_Resume(channel);
}

void Speaker::setVolume(int channel, double volume)
{
    if (!has(channel)) return;
    if (channel == kMusic)
        Mix_VolumeMusic(level(volume));
    else
        Mix_Volume(channel, level(volume));
}

void Speaker::vibrate(double seconds)
{
    if (Clock::isVirtual()) return;
    if (!motor_ && SDL_InitSubSystem(SDL_INIT_HAPTIC) == 0 && SDL_NumHaptics() > 0)
        motor_ = std::shared_ptr<SDL_Haptic>(SDL_HapticOpen(0), SDL_HapticClose);
    auto* motor = static_cast<SDL_Haptic*>(motor_.get());
    if (motor && SDL_HapticRumbleInit(motor) == 0)
        SDL_HapticRumblePlay(motor, 1, static_cast<Uint32>(seconds * 1000));
}

void Speaker::preload(const std::string& path)
{
    if (!open() || effects_[path]) return;
    auto effect = std::make_shared<Effect>();
    Workers::shared().run([path, effect] { *effect = decode(path); },
                          [this, path, effect] {
                              auto place = effects_.find(path); // not when it was forgotten since
                              if (place != effects_.end() && !place->second) place->second = *effect;
                          });
}

double Speaker::length(const std::string& path)
{
    SF_INFO info{};
    SNDFILE* file = sf_open(path.c_str(), SFM_READ, &info);
    if (!file) return 0;
    sf_close(file);
    return static_cast<double>(info.frames) / info.samplerate;
}

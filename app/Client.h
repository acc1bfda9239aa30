#pragma once

#include "engine/io/FileLock.h"
#include "engine/scene/Window.h"

#include <memory>
#include <string>
#include <vector>

/// One run of the client: from its start on a device to its end.
class Client {
public:
    struct Options {
        std::string home; // the device's own folder
        int width = 720, height = 1470;
        bool offscreen = false;
        bool draws = true; // without a window, everything runs but nothing can be seen
        /// What the program came with, its list of packages among it: "whole", every package, or "program",
        /// those that a store ships. The game downloads the others.
        std::string program = packageFolder() + "/whole";
        bool findsAll = true; // also finds files of packages that are not downloaded yet
        /// The window stands where the last one did, whatever its size here. While another game's is open,
        /// it stands beside that.
        bool keepsPlace = false;
    };

    explicit Client(Options options);
    ~Client();

    /// Loads the application and enters the game.
    void play();
    /// Runs one frame. Under virtual time it also advances the clock.
    void frame(double seconds);
    void resize(int width, int height);
    /// Draws a frame, in a temporary window off screen if there is none. False when this machine cannot draw.
    bool draw();
    /// From now on each frame is drawn, in a window off screen if there is none.
    void drawEachFrame();
    /// Draws the screen now, opening a window off screen if there is none yet.
    bool savePicture(const std::string& path);
    Window* window() { return window_.get(); }

    /// The folders that the build makes packages of.
    static std::vector<std::string> resourceFolders();
    /// The folder where the build publishes packages.
    static std::string packageFolder();

private:
    void openWindow();
    std::string lastPlace();
    void keepPlace();

    Options options_;
    std::unique_ptr<Window> window_;
    std::unique_ptr<FileLock> place_; // only one game on this device holds it
    bool drawsEachFrame_ = false;
};

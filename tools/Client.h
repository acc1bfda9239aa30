#pragma once

#include "engine/Window.h"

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
        /// Where the resources are that came with the program: all there are.
        std::vector<std::string> resources = resourceFolders();
    };

    explicit Client(Options options);
    ~Client();

    /// Loads the application and enters the game.
    void play();
    /// Time passes. Under virtual time the clock moves with it.
    void frame(double seconds);
    void resize(int width, int height);
    /// Draws the screen now, opening a window off screen if there is none yet.
    bool savePicture(const std::string& path);
    Window* window() { return window_.get(); }

    /// What the build makes, with every package in it.
    static std::vector<std::string> resourceFolders();
    /// Where the build publishes packages; "program" in it is all that a store's program comes with.
    static std::string packageFolder();

private:
    void openWindow();

    Options options_;
    std::unique_ptr<Window> window_;
};

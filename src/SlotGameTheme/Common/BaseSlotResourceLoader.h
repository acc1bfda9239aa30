#pragma once

#include "engine/core/Value.h"
#include "src/Common/Once.h"

#include <string>
#include <vector>

/// Loads a theme's pictures, skeletons and sounds while its loading view is up, and releases them when the
/// theme is left.
class BaseSlotResourceLoader : public Object {
public:
    using Progress = std::function<void(double percent)>;

    /// Sounds are not waited for.
    void preLoadResAsync(Progress progress, Once<> ended);
    /// No further skeleton is loaded, and the one under way is not counted.
    void stopLoadingSpines() { ++spineChain_; }
    /// Releases the resources. Loads still under way no longer call back.
    void unloadRes();

private:
    /// Counts a load, and returns the function to call when it has ended.
    std::function<void()> begin();
    void loadSheets(const Value& names);
    void loadImages(const Value& entries);
    void loadSpines(std::vector<std::string> files);
    void loadThemeMusics();

    Progress progress_;
    Once<> ended_;
    int pass_ = 0, spineChain_ = 0; // a load counts only while these are as at its start
    int objLoadCnt_ = 0, curLoadCnt_ = 0;
    std::vector<std::string> sheets_, musics_;
    std::vector<std::shared_ptr<const void>> kept_; // pictures and skeletons that wait for their moment
};

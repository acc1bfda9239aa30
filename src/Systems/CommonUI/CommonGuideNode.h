#pragma once

#include "engine/scene/Node.h"
#include "src/Common/Once.h"
#include "src/UI/LiftedNodes.h"

/// Shows one step of a tutorial: darkens the screen, highlights some nodes, and continues on a tap or a
/// timer.
class CommonGuideNode : public Node {
public:
    /// `origin_path` is the feature's resource root, below which its steps are: "<origin_path>/ui/guide1".
    explicit CommonGuideNode(std::string origin_path);

    struct Guide {
        int step = 0;
        std::string ui_file;                  // the step's layout, in place of its number
        std::vector<Handle<Node>> node_list;  // the nodes to highlight
        std::function<void(Node&)> show_func; // places the step's node
        Once<> callback;                      // called when the guide is over
        double delay_time = 5;                // seconds until it goes on by itself
        std::function<Vec2()> count_down_pos; // the countdown's place in `content`; unset: no countdown
        int mask_opacity = 200;
    };
    /// Starts a guide, ending the previous one. The highlighted nodes return to their places when it is over.
    void startGuide(const Guide& guide);
    void endGuide();

    Node& content() const { return need("content"); }

private:
    void countDown(const Guide& guide);

    std::string origin_path_;
    LiftedNodes lifted_;
    Once<> callback_;
};

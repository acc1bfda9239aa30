#pragma once

#include "engine/scene/Node.h"
#include "src/Common/Once.h"

/// Leads the player a step further: darkens the screen, lifts out what the step is about, and goes on with a
/// tap or by itself.
class CommonGuideNode : public Node {
public:
    /// `origin_path` is the feature's resource root, below which its steps are: "<origin_path>/ui/guide1".
    explicit CommonGuideNode(std::string origin_path);

    struct Guide {
        int step = 0;
        std::string ui_file;                  // the step's layout, in place of its number
        std::vector<Handle<Node>> node_list;  // what it is about
        std::function<void(Node&)> show_func; // places the step's node
        Once<> callback;                      // the guide is over
        double delay_time = 5;                // seconds until it goes on by itself
        std::function<Vec2()> count_down_pos; // where they are counted, in `content`; else they are not
        int mask_opacity = 200;
    };
    /// One after the other: a new one ends the one before. What the step is about is back in its place when
    /// the guide is over.
    void startGuide(const Guide& guide);
    void endGuide();

    Node& content() const { return need("content"); }

private:
    struct Lifted {
        Handle<Node> node, home;
        int z;
    };
    void countDown(const Guide& guide);

    std::string origin_path_;
    std::vector<Lifted> lifted_;
    Once<> callback_;
};

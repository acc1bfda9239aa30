#pragma once

#include "engine/scene/Node.h"

/// What the clash's header and dialogs draw and play alike. Pictures are those of the running round's token
/// type.
namespace ClashLook {

std::string bananaText(double bananas);
std::string crownText(double crowns);
/// A bet line as the footer would show it.
std::string betText(double bet);
/// The frame of this name below the package's textures.
std::string picture(const std::string& name);
void playSound(std::string_view name);
/// The crowns in a jar, from 1, and the bananas that reach it; 0 for a jar that the round lacks.
double crownsOf(int jar);
double targetOf(int jar);

/// Of the children `<prefix>1` and `<prefix>2`, shows that of the token type.
void showType(Node& node, const std::string& prefix);
/// Fills a node that has `lbl` and `icon_node`.
void showCrowns(Node& node, double crowns);
/// Lets the skeleton `sp` of a jar's node shine.
void shine(Node& jarNode, int jar);
void addPlayerHead(Node& place, float size);
void addOpponentHead(Node& place, float size);

} // namespace ClashLook

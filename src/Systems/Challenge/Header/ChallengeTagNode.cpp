/*
 * Shows a level's number on a mark, and changes the mark's picture when updateTag compares that
 * number with the player's level.
 */
#include "src/Systems/Challenge/Header/ChallengeTagNode.h"

#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "src/Systems/Challenge/ChallengeControl.h"
#include "src/UI/CreatorUITools.h"

ChallengeTagNode::ChallengeTagNode(int level) : index(level)
{
    CreatorUITools::getInstance().createUi("challenge/ui/node_tag", *this);
    setName("tag_" + std::to_string(index));
    need<Label>("label_tag").setText(std::to_string(index));
}

void ChallengeTagNode::updateTag()
{
    // The level in progress does not count as passed: at level 5, tags 1 to 4 are passed and tag 5
    // is not.
    bool isPassed = ChallengeControl::getInstance().getCurLevel() > index;
    need<Sprite>("sprt_tag")
        .setPicture(isPassed ? "#challenge/textures/challenge_item/tag_2.png"
                             : "#challenge/textures/challenge_item/tag_1.png");
}

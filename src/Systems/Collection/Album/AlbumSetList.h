#pragma once

#include "engine/scene/Node.h"
#include "src/Systems/Collection/CollectionSeason.h"

#include <map>

class CollectionLineItem;
class CollectionMainDialog;
class ListView;

/// The album's list: a line for each three sets, then a curtain for each opening that is still ahead. Lines
/// count from 1.
class AlbumSetList : public Object {
public:
    explicit AlbumSetList(CollectionMainDialog& album);

    /// The list stands on the album's lower edge.
    void setHeight(float height);
    /// Goes to the line that the player is collecting, and from now on fetches the thumbnails in view.
    void start();
    /// Brings the line to the top, as far as the list's end allows. `arrived` ends with the album.
    void scrollToLine(int line, double duration = 20 / 60.0, std::function<void()> arrived = {});
    /// Null while the line is far from the view.
    CollectionLineItem* findLine(int line) const;

    /// Plays the line's unlock. Its sets count as open from now on, and as new until they have been seen.
    void unlockLine(int line);
    bool isShownLocked(int set_idx) const;
    bool isNewlyUnlocked(int set_idx) const;

private:
    /// Shows the server's data anew. The list stays where it is.
    void updateSet();
    int readLines();
    void bind(CollectionLineItem& item, int line);
    std::shared_ptr<Node> makeCell(int line, std::shared_ptr<Node> cell);
    void scrollToInitLine();
    void requestVisibleThumbnails();

    CollectionMainDialog& album_;
    ListView& list_;
    int setLines_ = 0;
    std::vector<CollectionSeason::Opening> curtains_;
    std::map<int, bool> unlockList_; // the sets unlocked in this visit; true until their page has closed
    bool scrollReady_ = false;
};

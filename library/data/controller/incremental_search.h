// Typing in a table: the focus jumps to the next record whose text begins with what was typed. The search is over when
// the focus moves elsewhere, an edit begins, or the record that was found changes: it may have been booked, and what is
// typed now begins another name. Changes of other records, such as those of live data, don't interrupt whoever types.
#pragma once

#include "library/data/controller/held_record.h"

#include <QString>

namespace kwv {

class TqvCustomDataController;
class TqvCustomDataField;

class TqvDataControllerSearch {
public:
    explicit TqvDataControllerSearch(TqvCustomDataController& controller) : controller_(controller) {}

    bool IsSearching() const { return field_ != nullptr; }
    int GetItemIndex() const;  // −1
    const QString& GetSearchText() const { return text_; }

    // Both answer whether the focus is at a match now. If not, a search that was going on stays as it was.
    bool Locate(int item, const QString& text);  // from the focused record to the end, then from the top
    bool LocateNext(bool forward);               // up to the last or the first record

    void StopSearch();

    // In between nothing stops the search.
    void Lock() { ++lock_count_; }
    void Unlock() { lock_count_ -= lock_count_ > 0; }

private:
    friend class TqvCustomDataController;
    // Stops it without a report. Answers whether there was one to stop.
    bool End() { return IsSearching() && lock_count_ == 0 && Forget(); }
    bool Forget();
    void FollowFocus();
    bool FocusMatch(int record);

    TqvCustomDataController& controller_;
    TqvCustomDataField* field_ = nullptr;
    QString text_;
    HeldRecord found_;
    int lock_count_ = 0;
};

}  // namespace kwv

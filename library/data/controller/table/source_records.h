// The records of a source, as a data controller counts them. Without a source nothing happens here.
#pragma once

#include "library/data/controller/table/number_places.h"
#include "library/data/controller/table/record_shift.h"
#include "library/data/controller/table/record_source.h"
#include "library/data/storage/gap_list.h"

#include <optional>

namespace kwv {

class SourceRecords {
public:
    struct Listed {
        std::vector<int> Numbers;  // by which the source knows them
        std::vector<Variant> IDs;  // where it has them
    };

    explicit SourceRecords(TqvCustomDataController& controller) : controller_(controller) {}

    TqvCustomRecordSource* Source() const { return source_; }
    void Attach(TqvCustomRecordSource* source);
    bool IsBusy() const { return is_busy_; }  // the source is making, deleting or listing records for this controller
    bool IsAsked() const { return is_busy_ || written_; }  // or taking a value
    bool IsOutdated() const { return is_outdated_; }       // the source has told of other records meanwhile
    void MarkOutdated() { is_outdated_ = true; }
    // What the source lists, if it is others than these. One that has IDs may number its records by their places, and
    // is always asked; another one after it has told so. What one with IDs has told may also be other values. The
    // record that it has just made may be missing there, as behind a filter of the source, and is kept then.
    std::optional<Listed> AskForOthers(std::optional<int> made = {});
    bool HasIDs() const { return source_ && source_->HasRecordIDs(); }
    bool IsWindow() const;  // on more records than are loaded

    int Count() const { return numbers_.Count(); }
    // Takes over what was listed just now, or asks. Says where the former ones are now.
    RecordShift Load(std::optional<Listed> listed);
    int Insert(int record);  // before that one, or as the last; answers the number of the new one
    void Register(int number);
    void Delete(int record);
    // The source, which numbers its records by their places, has got more, or has lost some. False: it may have another
    // order, or is being asked, and all have to be loaded.
    bool MakeRoom(int first, int count);
    bool CloseGap(int first, int count);
    bool SetCount(int count);    // whether the source has done so
    int Find(int number) const;  // −1
    int NumberOf(int record) const { return numbers_[record]; }

    // The source has its own numbers for items as well.
    int HandleOf(int item) const;
    int FindItem(int handle) const;  // −1

    Variant GetValue(int record, int item) const;
    QString GetDisplayText(int record, int item) const;
    Variant GetRecordID(int record) const { return source_->GetRecordID(NumberOf(record)); }
    void SetValue(int record, int item, const Variant& value);  // the records may be outdated afterwards
    void AskForID(int record);                                  // after the application has saved it
    int Compare(int record1, int record2, int item) const;
    bool HasDetails(int record, int relation) const;

    // The place of each record, if the source sorts by itself.
    std::optional<std::vector<int>> Sort() const;

private:
    Listed AskForAll();
    bool FollowsPlaces(int first, int count) const;
    GapList& ChangeNumbers();

    TqvCustomDataController& controller_;
    TqvCustomRecordSource* source_ = nullptr;
    GapList numbers_;                            // by which the source knows them
    mutable std::optional<NumberPlaces> index_;  // where each number stands; none: not asked for often enough
    mutable int searches_ = 0;
    std::vector<Variant> ids_;  // where the source has them
    bool is_busy_ = false, is_outdated_ = false;
    bool are_places_ = false;     // the numbers are 0, 1, 2 …
    std::optional<int> written_;  // the record whose value the source is taking
    std::optional<int> renamed_;  // perhaps: the one that was written last, until the records are loaded
};

}  // namespace kwv

// What happens to the numbers of records when others come or go.
#pragma once

struct RecordShift {
    int From;
    int By;                             // so many have come before that one, or, negative, have gone from there on

    bool HasDeleted(int record) const { return record >= From && record < From - By; }
    int NumberOf(int record) const { return record < From ? record : record + By; }   // of one that is still there
};

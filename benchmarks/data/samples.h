// A million records, as a customer's table might have them. Some values are missing.
#pragma once

#include <QString>
#include <string>
#include <vector>

namespace kwv {

constexpr int SampleCount = 1'000'000;

struct Sample {
    int Number, Amount;
    std::int64_t Account;
    double Price, Weight;
    double Day;  // since 30 December 1899
    bool IsOpen, HasWeight;
    QString Name, City, Note;
    QString Person;                            // a Chinese name
    QString Path;                              // of a file; all begin alike, and many go on so
    std::string NameUtf8, CityUtf8, NoteUtf8;  // the same texts as SQLite takes them
};

const std::vector<Sample>& Samples();

}  // namespace kwv

// Files that a packaging step has put behind the program's code, so that the program ships as one file. It writes where
// the first record begins into the program's own data, behind the marker in the source.
//
// A record: where the next one begins; where the file's bytes begin; how many they are (three numbers of 64 bits, their
// lowest byte first); then the file's name, relative to the program's folder. One without a next record ends the list.
#pragma once

#include "platform/base/stream.h"

#include <QDir>
#include <map>
#include <optional>

namespace kwv {

struct AppendedFile {
    std::int64_t Offset = 0;
    std::int64_t Size = 0;
};

// By their names in small letters, with "/" between folders. What can't be read ends the list.
std::map<QString, AppendedFile> ReadAppendedFiles(TStream& program, std::int64_t first_record);

class AppendedFiles {
public:
    AppendedFiles(const QString& folder, const QString& program);  // the running program
    AppendedFiles(const QString& folder, const QString& program, std::int64_t first_record);

    // Whether the program carries a file that stands for this one.
    bool Contains(const QString& path) const { return Find(path) != nullptr; }

    // The bytes of the file in the program, or else of the one on disk. None: they can't be read. Catalogs come this
    // way, so nothing here may throw an error whose text is itself translated.
    std::optional<QByteArray> Read(const QString& path) const;

private:
    const AppendedFile* Find(const QString& path) const;

    QString folder_;
    QString program_;
    std::map<QString, AppendedFile> files_;
};

}  // namespace kwv

// Saving without the risk of half a file.
#pragma once

#include <QByteArray>
#include <QString>
#include <optional>

namespace kwv {

// Writes the bytes beside the old file and then puts them in its place, so that there is always a whole one. Only
// where the folder takes no new file is the old one overwritten. Either begins when the disk has given the room for
// all. Answers the system's reason when it has failed.
[[nodiscard]] std::optional<QString> ReplaceFile(const QString& file_name, const QByteArray& bytes);

}  // namespace kwv

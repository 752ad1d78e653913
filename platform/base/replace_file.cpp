#include "platform/base/replace_file.h"

#include <QSaveFile>

namespace kwv {

std::optional<QString> ReplaceFile(const QString& file_name, const QByteArray& bytes) {
    QSaveFile file(file_name);
    file.setDirectWriteFallback(true);
    if (file.open(QIODevice::WriteOnly) && file.write(bytes) == bytes.size() && file.commit())
        return std::nullopt;
    return file.errorString();
}

}  // namespace kwv

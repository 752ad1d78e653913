#include "i18n/appended_files.h"

#include <QFileInfo>
#include <QtEndian>
#include <algorithm>

namespace kwv {

namespace {

// The packaging step looks for these 36 letters in the program and fills the 8 bytes behind them. The compiler must not
// take them for zeros.
const volatile char FirstRecordPlace[] = "6637DB2E-62E1-4A60-AC19-C23867046A89\0\0\0\0\0\0\0";

std::int64_t FirstRecord() {
    char number[8];
    std::copy_n(FirstRecordPlace + 36, sizeof number, number);
    return qFromLittleEndian<std::int64_t>(number);
}

QString Key(QString name) { return name.replace(u'\\', u'/').toLower(); }

}  // namespace

std::map<QString, AppendedFile> ReadAppendedFiles(TStream& program, std::int64_t first_record) {
    std::map<QString, AppendedFile> files;
    try {
        for (std::int64_t record = first_record; record > 0;) {
            program.SetPosition(record);
            const auto next = program.ReadNumber<std::int64_t>();
            if (next <= record)
                break;  // the last one, or a circle
            AppendedFile file;
            file.Offset = program.ReadNumber<std::int64_t>();
            file.Size = program.ReadNumber<std::int64_t>();
            const QByteArray name = program.ReadBytes(next - program.Position());
            if (!files.emplace(Key(QString::fromUtf8(name).trimmed()), file).second)
                break;
            record = next;
        }
    } catch (const EStreamError&) {
        // The files found so far are good.
    }
    return files;
}

AppendedFiles::AppendedFiles(const QString& folder, const QString& program)
    : AppendedFiles(folder, program, FirstRecord()) {}

AppendedFiles::AppendedFiles(const QString& folder, const QString& program, std::int64_t first_record)
    : folder_(folder), program_(program) {
    if (first_record == 0)
        return;
    try {
        TFileStream stream(program, TFileStream::Mode::Read);
        files_ = ReadAppendedFiles(stream, first_record);
    } catch (const EStreamError&) {
        // Then every file is looked for on disk.
    }
}

const AppendedFile* AppendedFiles::Find(const QString& path) const {
    const auto found = files_.find(Key(QDir(folder_).relativeFilePath(path)));
    return found != files_.end() ? &found->second : nullptr;
}

std::optional<QByteArray> AppendedFiles::Read(const QString& path) const {
    const AppendedFile* const appended = Find(path);
    QFile file(appended ? program_ : path);
    if (!QFileInfo(file).isFile() || !file.open(QIODevice::ReadOnly))  // a pipe would let us wait for ever
        return {};
    constexpr std::int64_t Largest = 1 << 28;  // more is a mistake, and may be more than there is memory
    const AppendedFile part = appended ? *appended : AppendedFile{.Size = file.size()};
    if (part.Size > Largest || part.Offset < 0 || part.Size < 0 || part.Size > file.size() - part.Offset ||
        !file.seek(part.Offset))
        return {};
    QByteArray bytes = file.read(part.Size);
    if (bytes.size() != part.Size)
        return {};
    return bytes;
}

}  // namespace kwv

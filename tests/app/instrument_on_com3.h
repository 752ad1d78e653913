// A simulated instrument that the panel finds as com3. Configuration and log lie in a folder of the test's own.
#pragma once

#include "app/configuration.h"
#include "app/globals.h"
#include "tools/instrument/instrument_line.h"

#include <QDir>
#include <QTemporaryDir>
#include <cstdlib>
#include <fcntl.h>

namespace kwv {

using Lines = std::vector<std::string>;

class InstrumentOnCom3 {
public:
    InstrumentOnCom3() {
        AppPath = folder_.path() + u'/';
        IniWriteString(u"config.ini"_s, u"Port Info"_s, u"links"_s, u"ports"_s);
        LoadConfig(u"config.ini"_s);
        Line.LinkAs(AppPath + u"ports/com3"_s);
    }

    // Every line that the instrument has got, with its line feed.
    Lines Received() {
        const QByteArrayList& lines = Line.Received();
        return Lines(lines.begin(), lines.end());
    }

    // What has been logged under this name, without time stamps.
    Lines Log(const QString& log_name) const {
        Lines entries;
        const QDir folder(AppPath + u"Log"_s);
        const QStringList files =
            folder.entryList({u"*__"_s + log_name + u".log"_s}, QDir::Files | QDir::CaseSensitive);
        for (const QString& file_name : files) {
            QFile file(folder.filePath(file_name));
            file.open(QIODevice::ReadOnly);
            for (const QString& line : QString::fromUtf8(file.readAll()).split(u"\r\n"_s, Qt::SkipEmptyParts))
                entries.push_back(line.section(u"] "_s, 1).toStdString());
        }
        return entries;
    }

private:
    // The panel remembers what an instrument still owes it, and the next one would get the line's name: it stays taken.
    struct TakenName {
        ~TakenName() { posix_openpt(O_RDWR | O_NOCTTY | O_CLOEXEC); }
    } taken_name_;
    QTemporaryDir folder_;

public:
    InstrumentLine Line;
};

}  // namespace kwv

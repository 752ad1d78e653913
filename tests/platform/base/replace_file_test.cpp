#include "platform/base/replace_file.h"

#include "platform/base/stream.h"

#include <QDir>
#include <QTemporaryDir>
#include <csignal>
#include <gtest/gtest.h>
#include <sys/resource.h>
#include <unistd.h>

namespace kwv {

namespace {

// As on a full disk: no file can grow beyond so many bytes.
class NoRoomBeyond {
public:
    explicit NoRoomBeyond(rlim_t size) {
        getrlimit(RLIMIT_FSIZE, &before_);
        const rlimit now{size, before_.rlim_max};
        setrlimit(RLIMIT_FSIZE, &now);
    }
    ~NoRoomBeyond() {
        setrlimit(RLIMIT_FSIZE, &before_);
        std::signal(SIGXFSZ, signal_before_);
    }

private:
    rlimit before_;
    void (*signal_before_)(int) = std::signal(SIGXFSZ, SIG_IGN);
};

// The folder takes no new file, though the old one can be written. That doesn't stop the system's own user.
class ClosedFolder {
public:
    ClosedFolder(const QString& folder, const QString& file) : folder_(folder) {
        QFile::setPermissions(file, QFile::Permissions(0x6666));
        QFile::setPermissions(folder, QFile::Permissions(0x5555));
        if (user_before_ == 0)
            EXPECT_EQ(seteuid(65534), 0);
    }
    ~ClosedFolder() {
        EXPECT_EQ(seteuid(user_before_), 0);
        QFile::setPermissions(folder_, QFile::Permissions(0x7777));
    }

private:
    const QString folder_;
    const uid_t user_before_ = geteuid();
};

TEST(ReplaceFile, LeavesTheOldFileWholeWhereThereIsNoRoom) {
    for (const bool is_closed : {false, true}) {
        const QTemporaryDir folder;
        const QString path = folder.filePath(u"settings"_s);
        const auto bytes = [&path] {
            TFileStream file(path, TFileStream::Mode::Read);
            return file.ReadBytes(file.Size());
        };
        TFileStream(path, TFileStream::Mode::Create).WriteBytes("old value");
        std::optional<ClosedFolder> closed;
        if (is_closed)
            closed.emplace(folder.path(), path);
        {
            const NoRoomBeyond full(12);
            EXPECT_EQ(ReplaceFile(path, "a new and longer value"), qt_error_string(EFBIG));
        }
        EXPECT_EQ(bytes(), "old value");
        for (const QByteArray& value : {QByteArray("a new and longer value"), QByteArray("short"), QByteArray()}) {
            EXPECT_FALSE(ReplaceFile(path, value));
            EXPECT_EQ(bytes(), value);
        }
        EXPECT_EQ(QDir(folder.path()).entryList(QDir::Files), QStringList(u"settings"_s));
        EXPECT_TRUE(ReplaceFile(folder.filePath(u"missing/settings"_s), "value"));
    }
}

}  // namespace

}  // namespace kwv

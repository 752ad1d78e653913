#include "benchmarks/data/samples.h"

#include <cstdio>
#include <random>

namespace kwv {

namespace {

Sample MakeSample(std::mt19937& random, int number) {
    const auto below = [&](unsigned limit) { return int(random() % limit); };
    Sample sample;
    sample.Number = number;
    sample.Amount = below(1000);
    sample.Account = 1'000'000'000LL + below(1'000'000'000);
    sample.Price = below(1'000'000) / 100.0;
    sample.Weight = below(1'000'000) / 7.0;
    sample.Day = 36526 + below(10'000);
    sample.IsOpen = below(2) == 0;
    sample.HasWeight = below(10) != 0;
    sample.Name = QStringLiteral("Customer %1").arg(below(1'000'000'000), 9, 36, QLatin1Char('0'));
    sample.City = QStringLiteral("City %1").arg(below(1000));
    sample.Note = QStringLiteral("Delivered to gate %1 by %2").arg(below(50)).arg(below(10'000));
    sample.NameUtf8 = sample.Name.toStdString();
    sample.CityUtf8 = sample.City.toStdString();
    sample.NoteUtf8 = sample.Note.toStdString();
    return sample;
}

// A hundred family names, and one or two of 2,000 characters behind.
QString AnyPerson(std::mt19937& random) {
    constexpr char16_t First = 0x4E00;
    const char16_t person[] = {char16_t(First + random() % 100 * 199), char16_t(First + random() % 2000 * 10),
                               char16_t(First + random() % 2000 * 10)};
    return QString::fromUtf16(person, random() % 4 == 0 ? 2 : 3);
}

QString AnyPath(std::mt19937& random) {
    const char* const folders[] = {"Accounts", "archive", "Orders", "orders in progress", "Quality Reports"};
    const char* const kinds[] = {"Invoice", "Offer", "delivery note"};
    const auto below = [&](unsigned limit) { return int(random() % limit); };
    const int folder = below(5), year = 2000 + below(25), customer = below(300), kind = below(3),
              number = below(1'000'000);
    char path[128];
    std::snprintf(path, sizeof path, "C:\\Users\\Public\\Documents\\%s\\%d\\Customer %03d\\%s %06d.pdf",
                  folders[folder], year, customer, kinds[kind], number);
    return QString::fromLatin1(path);
}

}  // namespace

const std::vector<Sample>& Samples() {
    static const std::vector<Sample> samples = [] {
        std::mt19937 random(7);
        std::vector<Sample> made;
        made.reserve(SampleCount);
        for (int number = 0; number < SampleCount; ++number)
            made.push_back(MakeSample(random, number));
        for (Sample& sample : made) {
            sample.Person = AnyPerson(random);
            sample.Path = AnyPath(random);
        }
        return made;
    }();
    return samples;
}

}  // namespace kwv

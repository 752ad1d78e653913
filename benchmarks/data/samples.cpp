#include "benchmarks/data/samples.h"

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

}  // namespace

const std::vector<Sample>& Samples() {
    static const std::vector<Sample> samples = [] {
        std::mt19937 random(7);
        std::vector<Sample> made;
        made.reserve(SampleCount);
        for (int number = 0; number < SampleCount; ++number)
            made.push_back(MakeSample(random, number));
        return made;
    }();
    return samples;
}

}  // namespace kwv

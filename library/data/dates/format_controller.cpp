#include "library/data/dates/format_controller.h"

#include "library/data/dates/currency_format.h"
#include "library/data/dates/edit_masks.h"
#include "library/data/dates/smart_date.h"
#include "platform/base/library_texts.h"
#include "platform/windows/desk.h"

namespace kwv {

namespace {

EditFormats MakeEditFormats(const TFormatSettings& date_formats) {
    EditFormats formats;
    formats.CurrencyDisplayFormat = GetCurrencyFormat();

    formats.DateItems = ParseDateTimeFormat(u"ddddd"_s, date_formats);
    formats.TimeItems = ParseDateTimeFormat(u"tt"_s, date_formats);
    formats.DateTimeItems = ParseDateTimeFormat(u"c"_s, date_formats);

    formats.StandardDateMask = StandardMask(formats.DateItems);
    formats.StandardDateTimeMask = StandardMask(formats.DateTimeItems);
    formats.RegExprDateMask = RegExprMask(formats.DateItems, {}, SmartDateWords(false));
    formats.RegExprDateTimeMask = RegExprMask(formats.DateItems, formats.TimeItems, SmartDateWords(true));
    formats.MaskedDateFormat = MaskedFormat(formats.DateItems);
    formats.MaskedDateTimeFormat = MaskedFormat(formats.DateTimeItems);
    return formats;
}

TFormatSettings WithDatesOfLocale(TFormatSettings formats) {
    const TFormatSettings& locale = Locale().Formats;
    formats.ShortDateFormat = locale.ShortDateFormat;
    formats.LongDateFormat = locale.LongDateFormat;
    formats.ShortTimeFormat = locale.ShortTimeFormat;
    formats.LongTimeFormat = locale.LongTimeFormat;
    formats.DateSeparator = locale.DateSeparator;
    formats.TimeSeparator = locale.TimeSeparator;
    return formats;
}

// Whether a text that is half typed means the same in both. If so, nobody should touch it.
bool IsTypedAlike(const TFormatSettings& a, const TFormatSettings& b) {
    const auto signs = [](const TFormatSettings& formats) {
        return std::tie(formats.DecimalSeparator, formats.ThousandSeparator, formats.DateSeparator,
                        formats.TimeSeparator, formats.ShortDateFormat, formats.ShortTimeFormat, formats.LongTimeFormat,
                        formats.TimeAMString, formats.TimePMString, formats.ShortMonthNames, formats.LongMonthNames);
    };
    return signs(a) == signs(b);
}

}  // namespace

TqvFormatController::TqvFormatController() {
    Update();
    process_formats_ = FormatsChanged().Add([this] { Update(); });
    // Other words for days, but the same formats: what is being typed needs no rewriting.
    texts_ = LibraryTextsChanged().Add([this] {
        formats_ = MakeEditFormats(date_formats_);
        FormatChanged.Tell();
    });
    settings_ = Desk::Get().SettingsChanged.Add([this](const TMessage& message) {
        if (message.Msg == WM_SETTINGCHANGE && message.WParam == SETTING_LOCALE)
            ReloadFormats();
        if (message.Msg == WM_TIMECHANGE)
            TimeChanged.Tell();
    });
}

void TqvFormatController::SetUseRuntimeFormats(bool value) {
    if (std::exchange(use_runtime_formats_, value) != value)
        Update();
}

void TqvFormatController::Update() {
    const TFormatSettings formats = use_runtime_formats_ ? FormatSettings() : WithDatesOfLocale(FormatSettings());
    formats_ = MakeEditFormats(formats);
    const TFormatSettings former = std::exchange(date_formats_, formats);
    if (!IsTypedAlike(former, formats))
        FormatChanging.Tell(former);
    FormatChanged.Tell();
}

TqvFormatController& GetFormatController() {
    static TqvFormatController controller;
    return controller;
}

}  // namespace kwv

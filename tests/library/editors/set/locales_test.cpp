// What people type, paste and store in every locale that Debian ships is what they get.
#include "library/data/dates/date_text.h"
#include "library/editors/set/dates/date_edit.h"
#include "library/editors/set/dates/time_edit.h"
#include "library/editors/set/numbers/currency_edit.h"
#include "library/editors/set/numbers/spin_edit.h"
#include "tests/library/editors/set/value_editor_test.h"

namespace kwv {

namespace {

constexpr char DebianLocales[] =
    "aa_DJ aa_ER aa_ER@saaho aa_ET af_ZA agr_PE ak_GH am_ET an_ES anp_IN ar_AE ar_BH ar_DZ ar_EG ar_IN ar_IQ "
    "ar_JO ar_KW ar_LB ar_LY ar_MA ar_OM ar_QA ar_SA ar_SD ar_SS ar_SY ar_TN ar_YE ayc_PE az_AZ az_IR as_IN "
    "ast_ES be_BY be_BY@latin bem_ZM ber_DZ ber_MA bg_BG bhb_IN bho_IN bho_NP bi_VU bn_BD bn_IN bo_CN bo_IN br_FR "
    "brx_IN bs_BA byn_ER C ca_AD ca_ES ca_ES@valencia ca_FR ca_IT ce_RU chr_US ckb_IQ cmn_TW crh_UA cs_CZ csb_PL "
    "cv_RU cy_GB da_DK de_AT de_BE de_CH de_DE de_IT de_LI de_LU doi_IN dsb_DE dv_MV dz_BT el_GR el_CY en_AG "
    "en_AU en_BW en_CA en_DK en_GB en_HK en_IE en_IL en_IN en_NG en_NZ en_PH en_SC en_SG en_US en_ZA en_ZM en_ZW "
    "eo es_AR es_BO es_CL es_CO es_CR es_CU es_DO es_EC es_ES es_GT es_HN es_MX es_NI es_PA es_PE es_PR es_PY "
    "es_SV es_US es_UY es_VE et_EE eu_ES eu_FR fa_IR ff_SN fi_FI fil_PH fo_FO fr_BE fr_CA fr_CH fr_FR fr_LU "
    "fur_IT fy_NL fy_DE ga_IE gd_GB gez_ER gez_ER@abegede gez_ET gez_ET@abegede gl_ES gu_IN gv_GB ha_NG hak_TW "
    "he_IL hi_IN hif_FJ hne_IN hr_HR hsb_DE ht_HT hu_HU hy_AM ia_FR id_ID ig_NG ik_CA is_IS it_CH it_IT iu_CA "
    "ja_JP ka_GE kab_DZ kk_KZ kl_GL km_KH kn_IN ko_KR kok_IN ks_IN ks_IN@devanagari ku_TR kw_GB ky_KG lb_LU lg_UG "
    "li_BE li_NL lij_IT ln_CD lo_LA lt_LT lv_LV lzh_TW mag_IN mai_IN mai_NP mfe_MU mg_MG mhr_RU mi_NZ miq_NI "
    "mjw_IN mk_MK ml_IN mn_MN mni_IN mnw_MM mr_IN ms_MY mt_MT my_MM nan_TW nan_TW@latin nb_NO nds_DE nds_NL ne_NP "
    "nhn_MX niu_NU niu_NZ nl_AW nl_BE nl_NL nn_NO nr_ZA nso_ZA oc_FR om_ET om_KE or_IN os_RU pa_IN pa_PK pap_AW "
    "pap_CW pl_PL ps_AF pt_BR pt_PT quz_PE raj_IN rif_MA ro_RO ru_RU ru_UA rw_RW sa_IN sah_RU sat_IN sc_IT sd_IN "
    "sd_IN@devanagari se_NO sgs_LT shn_MM shs_CA si_LK sid_ET sk_SK sl_SI sm_WS so_DJ so_ET so_KE so_SO sq_AL "
    "sq_MK sr_ME sr_RS sr_RS@latin ss_ZA st_ZA sv_FI sv_SE sw_KE sw_TZ syr szl_PL ta_IN ta_LK tcy_IN te_IN tg_TJ "
    "th_TH the_NP ti_ER ti_ET tig_ER tk_TM tl_PH tn_ZA to_TO tpi_PG tr_CY tr_TR ts_ZA tt_RU tt_RU@iqtelif ug_CN "
    "uk_UA unm_US ur_IN ur_PK uz_UZ uz_UZ@cyrillic ve_ZA vi_VN wa_BE wae_CH wal_ET wo_SN xh_ZA yi_US yo_NG yue_HK "
    "yuw_PG zh_CN zh_HK zh_SG zh_TW zu_ZA";
constexpr int Parts = 4;  // which run beside each other

class EveryLocale : public ValueEditorTest, public ::testing::WithParamInterface<int> {
protected:
    Variant Typed(TqvCustomTextEdit& edit, const QString& text) {
        Retype(edit, text);
        Leave();
        return edit.EditValue();
    }
    Variant Pasted(TqvCustomTextEdit& edit, const QString& text) {
        Enter(edit);
        edit.SelectAll();
        SetClipboardText(text);
        hand.Key(u"Ctrl+V"_s);
        Leave();
        return edit.EditValue();
    }

    const InScope<std::function<void()>> quiet{SystemDialogs().Beep, [] {}};
};

}  // namespace

TEST_P(EveryLocale, TakesWhatPeopleThereWrite) {
    auto& date = AddEditor<TqvDateEdit>(Variant::Null());
    auto& moment = AddEditor<TqvDateEdit>(Variant::Null());
    moment.Properties().SetKind(TqvCalendarKind::DateTime);
    auto& time = AddEditor<TqvTimeEdit>(Variant::Null());
    auto& amount = AddEditor<TqvCurrencyEdit>(Variant::Null());
    auto& number = AddEditor<TqvSpinEdit>(0.5);

    const Variant day = DateValue{At(2024, 3, 5)}, afternoon = DateValue{At(2024, 3, 5, 14, 30)};
    const QStringList locales = QString::fromLatin1(DebianLocales).split(u' ');
    for (qsizetype i = GetParam(); i < locales.size(); i += Parts) {
        SetLocaleForTests(locales[i]);
        SCOPED_TRACE(locales[i].toStdString());
        const QString long_date = FormatDateTime(u"dddddd"_s, day.ToDate());
        const NumberSigns signs = FormatSettings().Signs();
        EXPECT_EQ(Typed(date, DateToLocaleText(day.ToDate())), day);
        EXPECT_EQ(Typed(moment, DateToLocaleText(afternoon.ToDate())), afternoon);
        const QString shown = moment.Text();
        moment.Clear();
        moment.SetText(shown);
        EXPECT_EQ(moment.EditValue(), afternoon) << shown.toStdString();
        EXPECT_EQ(Typed(time, u"2"_s + FormatSettings().TimeSeparator + u"30"_s),
                  Variant(DateValue{At(1899, 12, 30, 2, 30)}));
        if (IsGregorianCalendarTable())
            EXPECT_EQ(Pasted(date, long_date), day) << long_date.toStdString();
        EXPECT_EQ(Typed(number, FloatToStr(-1234.5, signs)), Variant(-1234.5));
        for (const double sum : {1234.0, -1234.0}) {
            const QString text = CurrToStrF(sum, FormatSettings().CurrencyDecimals);
            EXPECT_EQ(Pasted(amount, text).ToDouble(), sum) << text.toStdString();
        }
        EXPECT_EQ(Variant(afternoon.ToString()).TryToDate(), afternoon.ToDate());
        EXPECT_EQ(Variant(Variant(-1234.5).ToString()).TryToDouble(), -1234.5);
    }
    EXPECT_EQ(TakeErrors(), Log());
}

INSTANTIATE_TEST_SUITE_P(InParts, EveryLocale, ::testing::Range(0, Parts));

}  // namespace kwv

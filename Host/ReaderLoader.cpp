/*
 * Turns the languages of a run into the names of Tesseract's data, checks that the files are there
 * and loads the reader on demand. The constructor settles languages, folder and names and stores
 * what stands in the way as the obstacle. IsAvailable tells it once; Load goes on just without one
 * and stores its own if module or data fail. The obstacle isn't cleared again, so a failed start
 * isn't repeated.
 */
#include "Host/ReaderLoader.h"

#include "Platform/Vantle/Module.h"
#include "Platform/Vantle/Registry.h"

#include <algorithm>
#include <filesystem>
#include <unicode/uloc.h>

namespace Host {

static const char dataFolder[] = "/usr/share/tesseract-ocr/5/tessdata"; // of the Debian packages

// The engine's data for a language that is named as in ICU; empty: there are none.
static std::string getDataName(const std::string& language)
{
    // Mostly the names of ISO 639-2.
    static const std::string_view known =
        " afr amh ara asm aze bel ben bod bos bre bul cat ceb ces chr cos cym dan deu div dzo ell eng enm "
        "epo est eus fao fas fil fin fra frm fry gla gle glg grc guj hat heb hin hrv hun hye iku ind isl "
        "ita jav jpn kan kat kaz khm kir kor lao lat lav lit ltz mal mar mkd mlt mon mri msa mya nep nld "
        "nor oci ori pan pol por pus que ron rus san sin slk slv snd spa sqi srp sun swa swe syr tam tat "
        "tel tgk tha tir ton tur uig ukr urd uzb vie yid yor ";
    static const std::pair<std::string_view, const char*> exceptions[] = {{"az_Cyrl", "aze_cyrl"}, {"ku_Latn", "kmr"},
        {"nb_Latn", "nor"}, {"nn_Latn", "nor"}, {"sr_Latn", "srp_latn"}, {"uz_Cyrl", "uzb_cyrl"},
        {"zh_Hans", "chi_sim"}, {"zh_Hant", "chi_tra"}};

    char full[ULOC_FULLNAME_CAPACITY] = ""; // such as "zh_Hant_TW"
    UErrorCode status = U_ZERO_ERROR;
    uloc_addLikelySubtags(language.c_str(), full, std::size(full), &status);
    // Scripts must be looked at before the three-letter code, which doesn't tell them apart:
    // "zh_TW" is filled up to "zh_Hant_TW" and gives chi_tra.
    for (const auto& [start, name] : exceptions) {
        if (std::string_view(full).starts_with(start))
            return name;
    }
    const std::string name = uloc_getISO3Language(full);
    // The spaces around the name let just whole names match, so the list must begin and end with
    // one.
    return name.size() == 3 && known.find(" " + name + " ") != known.npos ? name : "";
}

CReaderLoader::CReaderLoader(const Corvaine::ILanguageInfo& pages, std::ostream& messages) : messages(messages)
{
    const Vtl::CPtr<Corvaine::ILanguageInfo> read(new Corvaine::ILanguageInfo);
    read->Languages = pages.Languages;
    if (read->Languages.empty())
        read->Languages.push_back("en");
    languages = read;

    const char* const chosenFolder = std::getenv("TESSDATA_PREFIX"); // as the engine's own programs have it
    folder = chosenFolder ? chosenFolder : dataFolder;
    std::string packages;
    // A language without a data name ends the search at once; missing files are gathered, so that
    // one message names all packages.
    for (const std::string& language : read->Languages) {
        std::string name = getDataName(language);
        if (name.empty()) {
            obstacle = "No text is read: there are no data for the language " + language;
            return;
        }
        dataNames.append(dataNames.empty() ? "" : "+").append(name);
        if (!std::filesystem::exists(std::filesystem::path(folder) / (name + ".traineddata"))) {
            // Files have an underscore where packages have a hyphen, chi_sim and chi-sim, so the
            // name is changed after the file was looked for.
            std::ranges::replace(name, '_', '-');
            packages += " tesseract-ocr-" + name;
        }
    }
    if (!packages.empty())
        obstacle = "No text is read without data for its language. Debian packages to install:" + packages;
}

bool CReaderLoader::IsAvailable()
{
    if (!obstacle.empty() && !isObstacleTold) {
        messages << obstacle << std::endl;
        isObstacleTold = true;
    }
    return obstacle.empty();
}

ITextReader* CReaderLoader::Load()
{
    if (reader || !IsAvailable())
        return reader;
    // The engine would share each of its many small tasks among all cores, which takes longer than doing it. Its
    // runtime library reads this once, when it's loaded.
    setenv("OMP_THREAD_LIMIT", "1", true);
    try {
        Vtl::LoadModule("libTextReader.so");
        reader = Vtl::CreateObject<ITextReader>(u"Host.TextReader");
        if (!reader->LoadData(folder, dataNames)) {
            reader = nullptr;
            obstacle = "No text is read: the data in " + folder + " are of no use";
        }
    } catch (Vtl::CException* caught) {
        // Thrown as a pointer, so it is freed here.
        const std::unique_ptr<Vtl::CException> exception(caught);
        obstacle =
            "No text is read. Debian package to install: libtesseract5 (" + Vtl::ToUtf8(exception->Texts[1]) + ")";
    }
    // Tells an obstacle that was found just now; after a good start it does nothing.
    IsAvailable();
    return reader;
}

}

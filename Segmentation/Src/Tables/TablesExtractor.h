#pragma once

#include "Platform/Document/Recognizer.h"
#include "Tables/TableDocumentModelObject.h"

namespace Velmora {

struct CTablesExtractorOptions {
    bool IsSeparatorsOnly = false;  // only tables that drawn lines show
    bool IsInTextColumn = false;    // more guesses, and another choice among them
    bool IsAggressive = false;      // rather a table too many than one too few
    bool AllowAnyCellShape = false; // for scripts whose texts have unusual ones
};

// Finds the tables of a region: guesses where they are, has each place analysed, lets tables grow and lets those that
// want the same place compete.
class CTablesExtractor {
public:
    CTablesExtractor(const Vtl::CPtr<const Image::IRegion>& region, const CPagePtr& page,
        const Vtl::CPtr<Corvaine::IRecognizer>& recognizer, const CTablesExtractorOptions& options = {});

    void AddWhiteSeparators(const Vtl::CArray<Vtl::CPtr<const CWhiteSeparator>>& separators);

    CTables Extract() const; // they don't overlap

    // While the cache exists, a region is searched once, and the answer serves for parts of it.
    static void CreateCache();
    static void DestroyCache();

private:
    const Vtl::CPtr<const Image::IRegion> region;
    const CPagePtr page;
    const Vtl::CPtr<Corvaine::IRecognizer> recognizer;
    const CTablesExtractorOptions options;
    Vtl::CArray<Vtl::CPtr<const CWhiteSeparator>> whiteSeparators;
};

}

#pragma once

#include "Platform/Classification/ObjectsLocator.h"
#include "Toolset/Src/DocumentModelObject.h"

namespace Velmora {

// Finds the seals, signatures and business blocks on the image of a page. Their search is slow, so what it has found is
// remembered while analyses run: a place within one that was searched before costs next to nothing.
class CBusinessLetterObjectsLocator {
public:
    explicit CBusinessLetterObjectsLocator(CPagePtr page);

    // Whether some ink in the rectangle looks less like text than this, and is higher: else the search isn't worth its
    // time.
    static bool IsWorthwhile(
        const CPageContent& content, const CSRect& rect, CQuality maxTextQuality, int maxTextHeight);
    // In page coordinates, the objects too. They may reach out of the rectangle.
    Vtl::CArray<CLocatedObject> Locate(const CSRect& rect) const;

    // In pairs, around an analysis.
    static void CreateLocatedObjectsCache();
    static void DestroyLocatedObjectsCache();

private:
    const CPagePtr page;
    const CObjectsOnImageLocator& locator;
};

}

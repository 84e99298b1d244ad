#pragma once

#include "BusinessPages/KeyValue/PageDivision.h"

namespace Velmora {

// Divides zones further where one table ends and the next begins, and takes out of them what has no keys or no values.
class CZonesSplitter {
public:
    // The page is lent. Keys with colons need no other signs: headings among them are left alone.
    CZonesSplitter(const CKeyValuePage& page, bool hasColonKeys);

    void Split(CKeyValueDivision& division) const;

private:
    // What a zone is replaced by; none: it stays.
    using CParts = std::optional<CKeyValueDivision>;

    CParts splitAtRules(const CSRect& zone) const;
    CParts splitAtWhite(const CSRect& zone) const;
    CParts cutOutIncut(const CSRect& zone, const CTextColumnIncut& incut) const;
    CParts splitAtLoneKeys(const CSRect& zone) const;
    CParts splitOffHeading(const CSRect& zone) const;
    CParts splitAtLoneValues(const CSRect& zone) const;
    CParts splitAtCrossingText(const CSRect& zone) const;
    CParts splitByRows(const CSRect& zone) const;

    CKeyValueDivision trim(CKeyValueDivision parts) const;
    CSRect extendByRules(const CSRect& zone, const CSRect& rect) const;
    CSRect getPartBesideIncut(const CSRect& rect, const CTextColumnIncut& incut) const;
    bool hasRuleNear(CSInterval rows) const;
    int getWidestGap(const CSRect& rect, int maxClosedGap) const;

    const CKeyValuePage& page;
    const bool hasColonKeys;
};

}

#pragma once

#include "Models/DocumentModelGenerator.h"
#include "Platform/Objects/LineFragment.h"
#include "Tables/TwinTablesDocumentModelObject.h"
#include "Text/Paragraphs/ParagraphDocumentModelObject.h"

#include <optional>

namespace Velmora {

// Reads a page with a single frame that a rule in the middle divides into two tables, with text above and below. It
// goes a step further with each request, so that the contest can stop it in between, and gives one instance at most.
class CTwinTablesDocumentModelGenerator final : public CDocumentModelGenerator {
private:
    void Prepare() override;
    Vtl::CPtr<CDocumentModelInstance> GenerateNextInstance() override;
    CQuality CalculateQualityUpperBound() const override;

    void buildLines();
    CParagraphs buildParagraphs(const CSRect& rect) const;
    CQuality calculateTextQuality() const;
    CQuality calculateColumnQuality(const CParagraphs& paragraphs) const;
    void analyzeTables();

    CSRect frame;
    CSInterval middle; // the columns around the rule between the tables, clear at both ends

    Vtl::CPtr<const CLineFragments> lines; // in the frame; null until they are built
    int textHeight = -1;                   // of these lines, in pixels
    CParagraphs above, below;
    CQuality textQuality; // undefined until the paragraphs are built
    Vtl::CPtr<CTwinTablesDocumentModelObject> tables;
};

// The columns of the frame around a rule that runs down near its middle, with clear columns at both ends. None: there
// is no such rule, or the parts beside it aren't ruled into equally many columns. The inner rectangle is that of the
// frame.
std::optional<CSInterval> FindMiddleRule(const CPageContent& content, const CSRect& frame, const CSRect& innerRect);

}

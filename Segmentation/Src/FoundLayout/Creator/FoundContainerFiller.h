#pragma once

#include "Charts/ChartDocumentModelObject.h"
#include "FoundLayout/Creator/TextSections.h"
#include "FoundLayout/FoundTableBlock.h"
#include "Pictures/ScreenshotDocumentModelObject.h"
#include "TableGrid/Structure/TableStructure.h"
#include "Tables/RequisitesDocumentModelObject.h"
#include "Text/RunningTitleDocumentModelObject.h"
#include "Text/UnconstrainedText.h"
#include "TextColumns/DocumentModelObjects.h"

namespace Velmora {

CFoundPictureProperties CreatePictureProperties(const CPictureDocumentModelObject& picture);

// Makes the blocks of model objects and gathers them in a new container, in the order of adding. Text and tables get
// their margin. All is cut to the clip region; what then falls apart makes one block for each part, and what has
// nothing left makes none.
class CFoundContainerFiller {
public:
    // Both are lent.
    CFoundContainerFiller(const CPageContent& content, const Image::IRegion& clipRegion);

    const Vtl::CPtr<CFoundContainerBlock>& GetContainer() const { return container; }

    // Captions come first. The own blocks of an object that may have captions, if there are several, stand in a
    // container of their own.
    void AddObject(const CDocumentModelObject& object);
    // As they follow each other in a text column: paragraphs in a row share their blocks.
    void AddObjects(const CDocumentModelObjects& objects);

    void AddTextRegion(const Image::IRegion& region, const CFoundTextProperties& properties);
    // Pictures, charts and handwritten marks, which have no margin.
    template<class TBlock>
    void AddShape(const Image::IRegion& region, const auto&... properties)
    {
        AddBlocksOfParts<TBlock>(*container, *GetIntersection(region, clipRegion), properties...);
    }

    // Tables aren't cut: a rectangular clip region must hold them. They get no margin at their drawn borders.
    void AddTable(const CTableStructure& table, bool needsTableAnalysis);

private:
    void addOwnBlocks(const CDocumentModelObject& object);
    void addUnconstrainedText(const CUnconstrainedText& text);
    void addParagraphs(const CParagraphList& paragraphs, TFoundTextKind kind);
    void addTableOfContents(const CTableOfContentsDocumentModelObject& table);
    void addRunningTitle(const CRunningTitleDocumentModelObject& title);
    void addRequisites(const CRequisitesDocumentModelObject& requisites);
    void addPicture(const CPictureDocumentModelObject& picture);
    void addScreenshot(const CScreenshotDocumentModelObject& screenshot);
    void addChart(const CChartDocumentModelObject& object);
    void addTexts(const auto& objects);
    void addSections(const CDividedText& text, CFoundTextProperties properties);

    const CPageContent& content;
    const Image::IRegion& clipRegion;
    const int margin; // of text and tables, in pixels
    const Vtl::CPtr<CFoundContainerBlock> container = new CFoundContainerBlock;
};

}

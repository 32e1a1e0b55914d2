return {
    Item_ViewItem = { "Describe this", "tag:s dataId", reply = false },
}

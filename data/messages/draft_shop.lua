return {
    Shop_Refresh = { "Describe this", "tmplId" },
    Shop_Request = { "Describe this", "type" },
}

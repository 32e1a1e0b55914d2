{
    Client_UIBagGet_CloseTime = 5,  -- seconds after which a list of rewards closes
}
